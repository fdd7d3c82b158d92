#pragma once
#include "MapLayout.h"
#include "Merging.h"

// The water of a map, with foam where it meets land.
class Sea {
public:
    Sea(const Art& art, const MapLayout& map, float level, int tile)
        : _art(art), _map(map), _level(level), _tile(tile) {}

    std::vector<DrawnFace> Surface() const;
    std::vector<DrawnFace> Foam() const;

private:
    bool IsWet(float x, float z) const { return !(_map.Height(x + 0.5f, z + 0.5f) > _level); }
    void AddShore(const Land& isle, std::vector<DrawnFace>& strips) const;  // of one that is only looked at
    DrawnFace Flat(float x0, float x1, float z0, float z1, float y) const;
    // Plain, a little above the water.
    DrawnFace Strip(float x0, float x1, float z0, float z1, const Vector3& color) const;

    const Art& _art;
    const MapLayout& _map;
    float _level;
    int _tile;
};
