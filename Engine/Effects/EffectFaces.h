#pragma once
#include <vector>

#include "EffectRun.h"
#include "Engine/Drawing/LooseFaces.h"

// A flat piece of an effect, ready to be drawn: corners from the lower left on, as seen from the front.
struct EffectFace {
    Vector3 corners[4];
    float left = 0, top = 0, right = 1, bottom = 1;  // the part of the tile
    const std::string* tile;
    Color tint;          // with its alpha
    Color light;         // that falls on it
    float glow = 0;      // how much it shines by itself
    bool added = false;  // to what is behind it
};

// Adds the faces of a running effect, as seen by a viewer.
void AddEffectFaces(const EffectRun& effect, const Viewer& viewer, std::vector<EffectFace>& faces);
