/*
 * Finds how far a line of sight runs before something stops it. The constructor picks the solids
 * that count, takes their common bounds, and only then spreads them over a grid of cubes, since
 * cells are counted from the lowest corner. Each cell ends up as two runs in flat lists, upright
 * boxes in fours and turned ones singly. Free walks the line from cell to cell and tries just
 * those runs.
 */
#include "Obstructions.h"

#include <algorithm>

#include "Solids.h"

// A single cut tile on any side is enough to let the whole box count as one to look through.
static bool HasHoles(const Layout::Box& box, const Tiles& tiles) {
    const int sides[] = {box.side, box.top, box.bottom, box.front, box.back};
    return std::ranges::any_of(sides, [&](int tile) { return tiles.IsCut(tile); });
}

Obstructions::Obstructions(const Layout& layout, const Tiles& tiles, const Bounds& area) {
    const Solids solids(layout);
    std::vector<const Solid*> all;
    for (int i = 0; i < solids.Count(); i++) {
        const Solid& solid = solids[i];
        if (solid.isSmall || solid.part) continue;
        // Height isn't compared, and merely touching the edge of the area isn't enough. What
        // reaches in is kept whole, so the grid may be larger than the area.
        if (solid.highest.x <= area.lowest.x || solid.lowest.x >= area.highest.x) continue;
        if (solid.highest.z <= area.lowest.z || solid.lowest.z >= area.highest.z) continue;
        // Counts on the solids beginning with the layout's boxes in the same order; later ones
        // have no box to look up.
        if (size_t(i) < layout.boxes.size() && HasHoles(layout.boxes[size_t(i)], tiles)) continue;
        all.push_back(&solid);
        for (int axis = 0; axis < 3; axis++) {
            lowest[axis] = std::min(lowest[axis], solid.lowest[axis]);
            highest[axis] = std::max(highest[axis], solid.highest[axis]);
        }
    }
    // From 0 to 10 with cells of 4, the highest place is in cell 2, which makes 3 cells.
    for (int axis = 0; axis < 3; axis++) _size[axis] = CellAt(highest[axis], axis) + 1;

    std::vector<std::vector<const Solid*>> lists(size_t(_size[0]) * size_t(_size[1]) * size_t(_size[2]));
    for (const Solid* solid : all) {
        int from[3], to[3];
        for (int axis = 0; axis < 3; axis++) {
            from[axis] = CellAt(solid->lowest[axis], axis);
            to[axis] = CellAt(solid->highest[axis], axis);
        }
        // A solid is listed in each cell that its bounds touch, so the line meets it from
        // whichever side it comes.
        for (int z = from[2]; z <= to[2]; z++)
            for (int y = from[1]; y <= to[1]; y++)
                for (int x = from[0]; x <= to[0]; x++) lists[NumberOf(x, y, z)].push_back(solid);
    }
    for (const auto& list : lists) {
        Cell& cell = _cells.emplace_back(Cell{uint32_t(_fours.size()), 0, uint32_t(_turned.size()), 0});
        // 4 means that no four is open, so each cell starts its own: five upright boxes take two
        // fours, with three lanes left over.
        int lane = 4;
        for (const Solid* solid : list) {
            if (solid->isTurned) {
                const auto& [a, b, c] = solid->rows;
                _turned.push_back({{a, b, c}, solid->shift, solid->from, solid->to});
                continue;
            }
            if (lane == 4) {
                lane = 0;
                Four& four = _fours.emplace_back();
                // A box of no size this far out can't be hit within reach, so spare lanes need no
                // check of their own.
                for (int axis = 0; axis < 3; axis++)
                    for (int i = 0; i < 4; i++) four.lowest[axis][i] = four.highest[axis][i] = 1e9f;  // nowhere
            }
            for (int axis = 0; axis < 3; axis++) {
                _fours.back().lowest[axis][lane] = solid->lowest[axis];
                _fours.back().highest[axis][lane] = solid->highest[axis];
            }
            lane++;
        }
        cell.foursEnd = uint32_t(_fours.size());
        cell.turnedEnd = uint32_t(_turned.size());
    }
}

// Keeps the result finite for a line along an axis, where dividing by zero could lead to 0 times
// infinity.
static float Inverse(float way) { return 1 / (std::abs(way) < 1e-9f ? 1e-9f : way); }

float Obstructions::Free(const Vector3& place, const Vector3& way, float reach) const {
    using std::max, std::min;
    const Vector3 inverse{Inverse(way.x), Inverse(way.y), Inverse(way.z)};
    // From where to where the line runs through the grid.
    float enter = 0, leave = reach;
    for (int axis = 0; axis < 3; axis++) {
        // Where the line crosses the two planes of this axis. From -5 along +1 through 0 to 10,
        // that is at 5 and 15; the smaller is the way in, whatever the direction.
        const float a = (lowest[axis] - place[axis]) * inverse[axis], b = (highest[axis] - place[axis]) * inverse[axis];
        enter = max(enter, min(a, b));
        leave = min(leave, max(a, b));
    }
    if (enter >= leave) return reach;
    int cell[3], step[3];
    float next[3], width[3];
    for (int axis = 0; axis < 3; axis++) {
        const float at = place[axis] + way[axis] * enter;
        // Rounding at the border could otherwise give a cell just outside.
        cell[axis] = std::clamp(CellAt(at, axis), 0, _size[axis] - 1);
        step[axis] = way[axis] < 0 ? -1 : 1;
        width[axis] = Side * std::abs(inverse[axis]);
        // How far along the line the next border lies: from 1 going up in a cell from 0 to 4 it is
        // 3, and then 7, 11 and so on by `width`.
        next[axis] = (lowest[axis] + float(cell[axis] + (step[axis] > 0)) * Side - place[axis]) * inverse[axis];
    }
    float found[4] = {reach, reach, reach, reach}, nearest = reach;
    while (true) {
        const Cell& here = _cells[NumberOf(cell[0], cell[1], cell[2])];
        for (uint32_t number = here.fours; number < here.foursEnd; number++) {
            const Four& four = _fours[number];
            for (int i = 0; i < 4; i++) {
                const float x0 = (four.lowest[0][i] - place.x) * inverse.x;
                const float x1 = (four.highest[0][i] - place.x) * inverse.x;
                const float y0 = (four.lowest[1][i] - place.y) * inverse.y;
                const float y1 = (four.highest[1][i] - place.y) * inverse.y;
                const float z0 = (four.lowest[2][i] - place.z) * inverse.z;
                const float z1 = (four.highest[2][i] - place.z) * inverse.z;
                // Not below 0, so a start inside a box gives 0.
                const float in = max(max(0.f, min(x0, x1)), max(min(y0, y1), min(z0, z1)));
                const float out = min(min(found[i], max(x0, x1)), min(max(y0, y1), max(z0, z1)));
                // Each lane keeps its own nearest hit, so the four don't wait for each other.
                found[i] = in <= out ? in : found[i];
            }
        }
        for (uint32_t number = here.turned; number < here.turnedEnd; number++) {
            const Turned& box = _turned[number];
            const auto inward = [rows = box.rows](const Vector3& v) {
                return Vector3{Vector3::Dot(rows[0], v), Vector3::Dot(rows[1], v), Vector3::Dot(rows[2], v)};
            };
            // The direction is turned but not shifted. Distances along the line remain comparable
            // with those of upright boxes.
            const Vector3 start = inward(place) + box.shift, along = inward(way);
            float in = 0, out = nearest;
            for (int axis = 0; axis < 3; axis++) {
                const float k = Inverse(along[axis]);
                const float a = (box.from[axis] - start[axis]) * k;
                const float b = (box.to[axis] - start[axis]) * k;
                in = max(in, min(a, b));
                out = min(out, max(a, b));
            }
            if (in <= out) nearest = in;
        }
        const int axis = next[0] < next[1] ? next[0] < next[2] ? 0 : 2 : next[1] < next[2] ? 1 : 2;
        const float end = min({nearest, found[0], found[1], found[2], found[3]});
        // A hit beyond the border doesn't end the walk: with one at 9 and the border at 6, the
        // next cell may still hold something at 7.
        if (end <= next[axis] || next[axis] >= leave) return end;
        cell[axis] += step[axis];
        if (cell[axis] < 0 || cell[axis] >= _size[axis]) return end;
        next[axis] += width[axis];
    }
}
