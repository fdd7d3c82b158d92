/*
 * Works out where a model's parts stand and how high a map's ground is, from the model data alone.
 */
#include "ModelShape.h"

#include <algorithm>
#include <cmath>

#include "Engine/Models/ModelData.h"

std::vector<Pose> ModelShape::PartsAt(const ModelData& model, const Pose& place) {
    std::vector<Pose> parts{place};
    // Parents have to come before their children, or parts[parent] would not exist yet.
    for (size_t i = 1; i < model.parts.size(); i++)
        parts.push_back(parts[size_t(model.parts[i].parent)] * model.parts[i].rest);
    return parts;
}

std::optional<float> ModelShape::LandAt(const ModelData& map, float x, float z) {
    std::optional<float> highest;
    for (const ModelData::Land& land : map.lands) {
        // Rounds down, since a mere cast would take -0.5 into column 0 instead of -1.
        const int column = int(std::floor((x - land.corner.x) / land.cell));
        const int row = int(std::floor((z - land.corner.z) / land.cell));
        if (column < 0 || row < 0 || column >= land.width || row >= land.depth) continue;
        const float height = land.corner.y + land.heights[size_t(row) * size_t(land.width) + size_t(column)];
        // Where lands overlap, the highest counts.
        if (!std::isnan(height)) highest = std::max(height, highest.value_or(height));
    }
    return highest;
}
