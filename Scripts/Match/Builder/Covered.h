#pragma once
#include "Engine/Models/ModelData.h"

// Where something lies overhead on a map that a player has built: only a part of the sky's light comes there.
class Covered {
public:
    // built: the first of its boxes that the player has set up; the others are of the land.
    static std::vector<ModelData::Room> Rooms(const ModelData& map, size_t built);
};
