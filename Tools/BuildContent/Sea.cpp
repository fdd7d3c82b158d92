/*
 * Builds the faces of the sea: Surface lays level patches of water, and Foam lays glowing strips
 * along the shores of the map and of scenery lands. Both start from the level rectangle that Flat
 * makes. Water lies 0.015 above _level and foam 0.03, so that the water does not hide the foam.
 */
#include "Sea.h"

#include <algorithm>

#include "Chance.h"

DrawnFace Sea::Flat(float x0, float x1, float z0, float z1, float y) const {
    DrawnFace face{};
    const Vector3 places[] = {{x0, y, z0}, {x1, y, z0}, {x1, y, z1}, {x0, y, z1}};
    for (int k = 0; k < 4; k++) face.corners[k] = {.place = places[k], .tint = Vector3::One, .shade = 1};
    face.normal = Vector3::Up;
    face.isScenery = true;
    return face;
}

DrawnFace Sea::Strip(float x0, float x1, float z0, float z1, const Vector3& color) const {
    DrawnFace face = Flat(x0, x1, z0, z1, _level + 0.03f);
    face.tile = _art.TheTiles().Layer("plain");
    face.glow = 1;
    for (auto& corner : face.corners) {
        // The tint is squared before it meets the light, so the root cancels the 1.25: 0.957
        // becomes 0.856, and 0.856 * 0.856 * 1.25 is 0.916, the square of 0.957.
        corner.tint = color / std::sqrt(1.25f);  // what glows is a quarter brighter than its color
        corner.u = corner.v = 0.5f;
    }
    return face;
}

// One tile for every 12 m. Fog is worked out at the corners, so they lie close together near the land and ever further
// apart out at sea. There all that lies on one side of the land is drawn together.
std::vector<DrawnFace> Sea::Surface() const {
    constexpr float tile = 12, patch = 8 * tile;
    const float reach = std::max(480.f, _map.right * 16);
    std::vector<float> lines = {0};
    // Steps grow by half, up to 288 m, and are rounded down to whole tiles. A reach of 480 gives
    // 0, 48, 120, 228, 384, 624.
    for (float step = patch / 2; lines.back() < reach; step = std::min(step * 1.5f, 3 * patch))
        lines.push_back(lines.back() + std::floor(step / tile) * tile);
    for (size_t i = lines.size() - 1; i > 0; i--) lines.insert(lines.begin(), -lines[lines.size() - i]);
    std::ranges::sort(lines);

    const float shore = std::max({-_map.left, _map.right, -_map.south, _map.north});
    // The first line at or beyond the land's farthest edge. The last line is at least reach, so
    // the land must not extend further than that.
    const float out = *std::ranges::find_if(lines, [&](float line) { return line >= shore; });
    const auto sideOf = [&](float from, float to) { return from >= out ? reach : to <= -out ? -reach : 0; };
    constexpr float above = 0.015f;  // beaches that lie at the same height are under it
    std::vector<DrawnFace> faces;
    for (size_t i = 0; i + 1 < lines.size(); i++)
        for (size_t k = 0; k + 1 < lines.size(); k++) {
            DrawnFace& face = faces.emplace_back(Flat(lines[i], lines[i + 1], lines[k], lines[k + 1], _level + above));
            face.tile = _tile;
            // x goes first, so a patch in a corner of the sea belongs to one side alone. With out
            // at 48, a patch from 48 to 120 in x stands at (reach, 0, 0).
            const float x = sideOf(lines[i], lines[i + 1]), z = x ? 0 : sideOf(lines[k], lines[k + 1]);
            if (x || z) face.stand = Vector3{x, 0, z};
            for (auto& corner : face.corners) {
                // Taken from the place and not from the patch, so the tile runs on across patches
                // of different sizes.
                corner.u = corner.place.x / tile;
                corner.v = -corner.place.z / tile;
            }
        }
    return faces;
}

static constexpr Vector3 foam{0.957f, 0.925f, 0.839f};

void Sea::AddShore(const Land& isle, std::vector<DrawnFace>& strips) const {
    // Also asked for cells just outside the grid, so CellHeight must have an answer for column -1
    // and for column width.
    const auto isDry = [&](int column, int row) { return isle.CellHeight(column, row) > _level; };
    for (int row = 0; row < isle.depth; row++)
        for (int column = 0; column < isle.width; column++)
            for (const auto& [dx, dz] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
                if (!isDry(column, row) || isDry(column + dx, row + dz)) continue;
                const float half = isle.cell / 2;
                const float width = isle.cell * (0.15f + 0.3f * Chance(column, dx + 2, row * 3 + dz));
                const Vector3 out{float(dx), 0, float(dz)}, along = Vector3{float(dz), 0, float(dx)} * half;
                const float x = isle.left + (float(column) + 0.5f) * isle.cell;
                const float z = isle.south + (float(row) + 0.5f) * isle.cell;
                const Vector3 edge = Vector3{x, 0, z} + out * half;
                // Opposite corners of the strip: one end of the cell's edge, and the other end
                // moved outwards. Which is lower depends on the direction, so minmax sorts them
                // below.
                const Vector3 a = isle.pose.Point(edge - along), b = isle.pose.Point(edge + along + out * width);
                // Broken here and there, and none behind the isle.
                if (Chance(column, 7, row) > 0.6f || Vector3::Dot(edge, out) > 0) continue;
                const auto [x0, x1] = std::minmax(a.x, b.x);
                const auto [z0, z1] = std::minmax(a.z, b.z);
                strips.push_back(Strip(x0, x1, z0, z1, foam));
            }
}

std::vector<DrawnFace> Sea::Foam() const {
    std::vector<DrawnFace> strips;
    for (const Land& land : _map.near.lands)
        if (land.isScenery && land.isSeenFromAbove) AddShore(land, strips);
    for (float z = _map.south - 1; z <= _map.north; z++)
        for (float x = _map.left - 1; x <= _map.right; x++) {
            if (!IsWet(x, z)) continue;
            for (const auto& [dx, dz] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
                if (IsWet(x + float(dx), z + float(dz))) continue;
                const float width = 0.22f + 0.3f * Chance(int(x), dx + 2, int(z) + dz);
                // The strip lies in the wet cell, against its dry neighbor. At x = 3 with width
                // 0.3, dx = 1 gives 3.7 to 4, dx = -1 gives 3 to 3.3, and dx = 0 the whole cell.
                const float x0 = dx > 0 ? x + 1 - width : x, x1 = dx < 0 ? x + width : x + 1;
                const float z0 = dz > 0 ? z + 1 - width : z, z1 = dz < 0 ? z + width : z + 1;
                strips.push_back(Strip(x0, x1, z0, z1, foam));
            }
        }
    return strips;
}
