#pragma once
#include "Engine/Drawing/Texture.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Models/TilePatches.h"

// A model as it looks from far away in one direction, lit from the upper left, on clear ground. It fills the square.
// Only its uppermost meters are shown, if it is higher than `most`.
Texture PictureOf(
    const ModelData& model, const TilePatches& tiles, const Quaternion& view, int side, float most = 1e6f);

// A map from above, north up, to be read at a glance: a square of so many meters around its middle.
Texture PictureFromAbove(const ModelData& map, const TilePatches& tiles, const Vector3& middle, float meters, int side);
