/*
 * Turns the boxes and land cells of a layout into solids and enters each in the grid cells that
 * its upright bounds touch. A search gathers the numbers from the cells around a place, then
 * compares bounds, and the test for a filled place asks the exact shape of those left. Numbers are
 * positions in one list, so solids are only added, not removed or reordered.
 */
#include "Solids.h"

#include <algorithm>

namespace {
    constexpr float Cell = 2;  // meters

    // Calls for each cell that a box touches.
    template <class Deed>
    void ForCells(const Vector3& lowest, const Vector3& highest, Deed deed) {
        // Middle of the cell that holds a coordinate: 3.1 gives 3, and -0.5 gives -1. Going from
        // middle to middle keeps rounding from giving the key of a neighboring cell.
        const auto first = [](float at) { return (std::floor(at / Cell) + 0.5f) * Cell; };
        for (float x = first(lowest.x); x <= first(highest.x); x += Cell)
            for (float y = first(lowest.y); y <= first(highest.y); y += Cell)
                for (float z = first(lowest.z); z <= first(highest.z); z += Cell) deed(CellKey({x, y, z}, Cell));
    }
}

bool Solid::Holds(const Vector3& place) const {
    constexpr float e = 1e-4f;
    const auto inside = [](const Vector3& p, const Vector3& a, const Vector3& b, float e) {
        return p.x > a.x - e && p.x < b.x + e && p.y > a.y - e && p.y < b.y + e && p.z > a.z - e && p.z < b.z + e;
    };
    // A turned box is tested in its own space, before scale, and is a hair smaller there; a
    // straight one is a hair larger, so a place right on its side is inside.
    return isTurned ? inside(Inward(place) + shift, from, to, -e) : inside(place, lowest, highest, e);
}

bool IsSmall(const Layout::Box& box) {
    float sizes[] = {box.size.x, box.size.y, box.size.z};
    // Sorted, the middle size decides on thinness: 0.1 x 0.2 x 1 m is small, 0.02 x 0.3 x 1 m
    // isn't.
    std::ranges::sort(sizes);
    return box.near || (sizes[1] < 0.25f && sizes[2] < 1.2f);
}

Solids::Solids(Layout& layout, int part) {
    for (Layout::Box& box : layout.boxes)
        if (box.part == part) Add(box);
    if (!part) AddLands(layout);
}

Solids::Solids(const Layout& layout) {
    for (const Layout::Box& box : layout.boxes)
        Enter(box.pose, -box.size / 2, box.size / 2, IsSmall(box), false, box.part);
    // Land comes after the boxes, or the numbers of the solids would no longer be those of the
    // boxes.
    AddLands(layout);
}

void Solids::AddLands(const Layout& layout) {
    for (const Land& land : layout.lands) {
        if (land.isScenery) continue;
        for (int row = 0; row < land.depth; row++)
            for (int column = 0; column < land.width; column++) {
                const float top = land.CellHeight(column, row);
                const float x = land.left + float(column) * land.cell;
                const float z = land.south + float(row) * land.cell;
                if (top != Land::None)
                    Enter(land.pose, {x, land.low - 3, z}, {x + land.cell, top, z + land.cell}, false, true);
            }
    }
}

void Solids::Add(Layout::Box& box) {
    box.solidNumber = int(_solids.size());
    Enter(box.pose, -box.size / 2, box.size / 2, IsSmall(box), false, box.part);
}

void Solids::Enter(const Pose& pose, const Vector3& from, const Vector3& to, bool isSmall, bool isLand, int part) {
    Solid solid{};
    Vector3 reach;
    const Quaternion& turn = pose.rotation;
    const Vector3 axes[] = {turn * Vector3::Right, turn * Vector3::Up, turn * Vector3::Forward};
    const Vector3 half = (to - from) / 2 * pose.scale;
    for (int i = 0; i < 3; i++) {
        int parts = 0;
        for (int k = 0; k < 3; k++) {
            // Half the size of the upright bounds. Half sizes 2, 0.5, 1 turned by 90 degrees about
            // the vertical give 1, 0.5, 2 and still count as straight; at 45 degrees x becomes
            // 0.707 * (2 + 1) = 2.12.
            reach[k] += std::abs(axes[i][k]) * half[i];
            parts += std::abs(axes[i][k]) > 1e-5f;
        }
        solid.isTurned |= parts > 1;
        solid.rows[i] = axes[i] / pose.scale[i];
    }
    const Vector3 middle = pose.Point((from + to) / 2);
    solid.lowest = middle - reach;
    solid.highest = middle + reach;
    // Needs the finished rows. Adding it to a place turned inward is the same as first subtracting
    // the position.
    solid.shift = -solid.Inward(pose.position);
    solid.from = from;
    solid.to = to;
    solid.isSmall = isSmall;
    solid.isLand = isLand;
    solid.part = part;

    const int number = int(_solids.size());
    ForCells(solid.lowest, solid.highest, [&](uint64_t cell) { _grid[cell].push_back(number); });
    _solids.push_back(solid);
}

std::vector<int> Solids::Near(const Vector3& place, float reach) const {
    const Vector3 lowest = place - Vector3::One * reach, highest = place + Vector3::One * reach;
    std::vector<int> found;
    ForCells(lowest, highest, [&](uint64_t key) {
        const auto cell = _grid.find(key);
        if (cell == _grid.end()) return;
        for (const int number : cell->second) {
            const Vector3 &a = _solids[number].lowest, &b = _solids[number].highest;
            const bool isBelow = a.x < highest.x && a.y < highest.y && a.z < highest.z;
            const bool isAbove = b.x > lowest.x && b.y > lowest.y && b.z > lowest.z;
            // Only bounds are compared, so a turned solid may be found although its shape doesn't
            // reach the cube.
            if (isBelow && isAbove) found.push_back(number);
        }
    });
    std::ranges::sort(found);  // one lies in many cells
    found.erase(std::ranges::unique(found).begin(), found.end());
    return found;
}

bool Solids::IsFilled(const Vector3& place) const {
    const auto fills = [&](int number) { return !_solids[number].isLand && _solids[number].Holds(place); };
    return std::ranges::any_of(Near(place, 0.1f), fills);
}
