#pragma once
#include "Engine/Maths/Random.h"
#include "Engine/Models/Sights.h"
#include "SightLines.h"

// Finds out what of a map can be seen from where: first along lines of sight that lie anyhow, then along such as may
// show what neighboring cells see. One free line tells something about all cells that it runs through.
class SightBaker {
public:
    SightBaker(const MapLayout& map, const Tiles& tiles);
    Sights Bake(const ModelData& map);

private:
    void AddCells();
    void LookAround(uint64_t seed, int lines);
    void Search(size_t row, const std::vector<uint8_t>& known, uint64_t seed);
    void Follow(const Vector3& place, const Vector3& way);
    void Note(size_t row, size_t what, uint8_t step);
    void AddTops(const ModelData& map);

    Vector3 PlaceIn(int cell, RandomSequence& chance) const;

    SightLines _lines;
    Sights _sights;
    std::vector<int> _open;        // the cell of each row
    std::vector<uint8_t> _lowest;  // row by row
    size_t _rowSize = 0;
};
