#pragma once
#include "Dal/Marrow/Legacy/MapCraft.h"
#include "Engine/Time/RunState.h"

// The maps that the player has built, in slots that count from 1. While nobody can build here there are none.
class UserMaps {
public:
    using Map = Marrow::Legacy::MapCraft::BuildedMapData;

    static const Map* GetMapData(int mapNumber) { return mapNumber >= 1 && size_t(mapNumber) <= _maps.size() ? &_maps[size_t(mapNumber) - 1] : nullptr; }
    static void SetMaps(std::vector<Map> maps) { _maps = std::move(maps); }

private:
    static inline std::vector<Map> _maps;
    BEGINS_ANEW(_maps)
};
