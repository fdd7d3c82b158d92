#pragma once
#include "Baking.h"

// Many: as near, but for what stands by the hundred, so its light may be less exact.
// Coarse: of a fine model, see Coarse.h.
enum class Detail { Near, Many, Coarse, Far, Afar };

// A face that is drawn: the corners with their places in the picture (tiles, v down), tint, shade and lamps.
struct DrawnFace {
    struct Corner {
        Vector3 place, tint, lamps;
        float u, v, shade;
    };
    Corner corners[4];
    Vector3 normal;
    int tile;
    float glow;
    bool isPlant = false, isScenery = false;
    int part = 0;  // that it moves with
    std::optional<Vector3> stand = {};
};

// Joins neighboring faces into large ones: same plane, same tile in step, and light and tint that run on evenly. What
// lies hidden inside other boxes may be drawn over. Faces stay within their chunk. For far, small things are left out
// and light may be less exact.
std::vector<DrawnFace> Merge(std::span<const Face> faces, std::span<const FaceLight> light, Detail detail);
