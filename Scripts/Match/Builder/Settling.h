#pragma once
#include <vector>

#include "Engine/Maths/Bounds.h"

struct ModelData;

// What was built stands on the ground as before when another land comes: each building goes up or down as a whole.
// Back on the first land all stands in its place.
class Settling {
public:
    static float HeightAt(const ModelData& map, float x, float z);  // of the ground; of the sea where there is none
    // By how much each element goes up.
    static std::vector<float> Find(
        const std::vector<Bounds>& elements, const ModelData& before, const ModelData& after);
};
