#pragma once
#include <string>

#include "Engine/Maths/Bounds.h"
#include "ModelData.h"

// What models and maps are made of. Assets/Tiles/tiles.xml says it of each tile that they are painted with.
class Surfaces {
public:
    static Bounds SpaceOf(const ModelData& model);  // that they fill together

    // "planks", "grass dry": the tile of the face at a place, both in the model's space. Empty where there is no face.
    static std::string TileAt(const ModelData& model, const Vector3& place, const Vector3& normal);
    // "wood", "grass": what this tile stands for. Empty also where it says nothing.
    static std::string MaterialAt(const ModelData& model, const Vector3& place, const Vector3& normal);
};
