#pragma once
#include <span>

#include "Engine/Models/ModelData.h"
#include "Faces.h"
#include "Solids.h"

// What of the light is baked into the corners of a face: shade where little sky is to be seen, and lamps.
struct FaceLight {
    float shades[4] = {1, 1, 1, 1};
    Vector3 lamps[4];
    bool isHidden = false;  // nobody sees the face, for it lies inside something
};

// Hides what can only be seen from within a house, or between things that stand close together.
void HideInsides(std::span<const Face> faces, const Solids& solids, std::vector<FaceLight>& light);

std::vector<FaceLight> Bake(std::span<const Face> faces, const Solids& solids, const std::vector<Layout::Lamp>& lamps,
    const std::vector<ModelData::Room>& rooms);
