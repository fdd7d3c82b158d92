#pragma once
#include "Engine/Drawing/Line.h"
#include "Engine/Drawing/Model.h"

// A block of light shows where something will stand, and whether it may.
class BlockLight {
public:
    static constexpr Color Free{0.5f, 0.91f, 0.82f, 1}, Refused{1, 0.29f, 0.32f, 1};

    static void Show(Model& model, Line& edges, const Color& color);
    // Those of its large pieces are enough to tell what it is.
    static void ShowEdges(const Model& model, Line& edges, const Color& color);
};
