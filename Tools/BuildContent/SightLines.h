#pragma once
#include <optional>

#include "MapLayout.h"
#include "Obstructions.h"

// How far one sees on a map. Where the picture shows lighter things from afar,
// a line of sight ends only where it does so in both forms.
struct SightLines {
    SightLines(const MapLayout& map, const Tiles& tiles) : near(map.near, tiles, AreaOf(map)) {
        if (map.HasAfar()) afar.emplace(map.afar, tiles, AreaOf(map));
    }
    float Free(const Vector3& place, const Vector3& way, float reach) const {
        const float free = near.Free(place, way, reach);
        return afar && free < reach ? std::max(free, afar->Free(place, way, reach)) : free;
    }

    Obstructions near;
    std::optional<Obstructions> afar;

private:
    static Bounds AreaOf(const MapLayout& map) { return {{map.left, 0, map.south}, {map.right, 0, map.north}}; }
};
