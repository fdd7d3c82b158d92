#pragma once
#include <optional>

#include "Engine/Maths/Pose.h"
#include "UserMaps.h"

// A map that a player has built, for all who ask for a map: where one can walk and begins, where things lie, how far it
// reaches. What is seen of it are models of their own.
class BuiltMap {
public:
    static constexpr const char* Name = "built";  // of the map
    static constexpr float Edge = 39;             // of the land, from its middle: nobody gets further

    // begin: of whoever walks there alone.
    static void Bring(const UserMaps::Map& built, std::optional<Pose> begin = {});
    static Pose PoseOf(const Marrow::Legacy::MapCraft::MapPosition& place);
    // The terrain with this surface, as a model.
    static std::string ModelOfTerrain(int terrain, int material);
    // As it is built; a number that there isn't leads to the first one.
    static std::string ModelOfSky(int sky);
};
