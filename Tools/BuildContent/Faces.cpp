/*
 * Turns one part of a layout into textured, tinted rectangles. FacesOf goes through the boxes of
 * that part and, for part 0, also through the land and the plants. Boxes and land walls are cut
 * into pieces no larger than a tile, while pictures that fit a whole side are shared out among its
 * pieces. Variation in color and angle comes from Chance, fed with positions, so the same layout
 * gives the same faces in every build.
 */
#include "Faces.h"

#include <algorithm>

#include "Chance.h"

namespace {
    // The sides of a box: where each looks, and the picture's right and up on it.
    const struct {
        // The order counts: a side's index is its bit in Box::without, twice the axis and one more
        // for the negative direction. Coarse.cpp sets the bits by the same rule, so the bottom is
        // 1 * 2 + 1 = 3.
        Vector3 normal, right, up;
        int Layout::Box::*tile;
    } sides[] = {
        {{1, 0, 0}, {0, 0, 1}, {0, 1, 0}, &Layout::Box::side},
        {{-1, 0, 0}, {0, 0, -1}, {0, 1, 0}, &Layout::Box::side},
        {{0, 1, 0}, {1, 0, 0}, {0, 0, 1}, &Layout::Box::top},
        {{0, -1, 0}, {1, 0, 0}, {0, 0, -1}, &Layout::Box::bottom},
        {{0, 0, 1}, {-1, 0, 0}, {0, 1, 0}, &Layout::Box::front},
        {{0, 0, -1}, {1, 0, 0}, {0, 1, 0}, &Layout::Box::back},
    };
    float Along(const Vector3& axis, const Vector3& size) { return std::abs(Vector3::Dot(axis, size)); }

    // Around the box from its right side on, with its top and bottom above the front and the left side.
    // Those two are seen from before the figure.
    void PlaceInPicture(const Layout::Sheet& sheet, const Vector3& normal, Face& face) {
        const auto [x, y, w, h, d, first, last, pictureWidth, pictureHeight] = sheet;
        // Top and bottom lie the other way round in the picture, so their edges are turned by half
        // a circle: 0.25 becomes 0.75. This has to happen while the edges are still shares of the
        // side.
        const bool isUpright = normal.y == 0;
        if (!isUpright)
            for (float* const edge : {&face.left, &face.top, &face.right, &face.bottom}) *edge = 1 - *edge;
        // Where a limb is cut, it goes on as its front there.
        const bool isCut = normal.y > 0 ? first > 0 : normal.y < 0 && last < h;
        // Left side and uncut bottom start here. With w = 8 and d = 4 the right side starts at 0,
        // front and top at 4, the left side and the bottom at 12 and the back at 16.
        float left = d + w;
        if (normal.x > 0) left = 0;
        else if (normal.z > 0 || normal.y > 0 || isCut) left = d;
        else if (normal.z < 0) left = 2 * d + w;
        const float width = normal.x != 0 ? d : w;
        // A cut end shows a single row of the front, the one next to the cut. With d = 4, first =
        // 0 and last = 6 the sides take rows 4 to 10, and the cut bottom takes the row from 9 to
        // 10.
        const float top = isUpright ? d + first : !isCut ? 0 : d + (normal.y > 0 ? first : last - 1);
        const float height = isUpright ? last - first : isCut ? 1 : d;
        for (float* const u : {&face.left, &face.right}) *u = (x + left + *u * width) / pictureWidth;
        for (float* const v : {&face.top, &face.bottom}) *v = (y + top + *v * height) / pictureHeight;
    }

    void AddBox(const Layout::Box& box, bool inSky, std::vector<Face>& faces) {
        // 16 texels or fewer give tiles of 1 m, 64 give 0.25 m. In the sky the size is so large
        // that no side is cut.
        const float tile = inSky ? 1e9f : std::min(1.f, 16.f / float(box.texels));  // its size in meters
        const float spread = box.ofWall ? 0.02f : box.texels > 16 ? 0.03f : 0.05f;
        // Brightness hangs on the position in eighths of a meter, so neighboring boxes differ
        // slightly. With a spread of 0.05 it lies between 0.95 and 1.05.
        const Vector3 middle = box.pose.position * 8;
        const float bright = 1 + (Chance(RoundUp(middle.x), RoundUp(middle.y), RoundUp(middle.z)) - 0.5f) * 2 * spread;
        const Vector3 tint = box.tint.value_or(Vector3::One) * bright;
        for (const auto& side : sides) {
            const float width = Along(side.right, box.size), height = Along(side.up, box.size);
            if (box.without >> (&side - sides) & 1) continue;
            const Vector3 normal = box.pose.rotation * side.normal;
            // The lower left corner of the side, seen in its own right and up. On the first side
            // of a box of size 2, 4, 6 it is 1, -2, -3.
            const Vector3 corner = (side.normal - side.right - side.up) * box.size / 2;
            const auto at = [&](float x, float y) { return box.pose.Point(corner + side.right * x + side.up * y); };
            // The small allowance keeps rounding from adding a sliver at the end. A side without
            // width or height gets no face at all.
            for (float x = 0; x < width - 1e-4f; x += tile)
                for (float y = 0; y < height - 1e-4f; y += tile) {  // y counts from the upper edge
                    // The last piece may be smaller: a width of 2.5 gives 1, 1 and 0.5. Its
                    // picture is cut off rather than squeezed, unless it fits the side.
                    const float x1 = std::min(width, x + tile), y1 = std::min(height, y + tile);
                    const float low = height - y1, high = height - y;
                    Face face{{at(x, low), at(x1, low), at(x1, high), at(x, high)}, normal, {tint, tint, tint, tint}};
                    face.fit = box.fit || inSky;
                    // A fitting picture spans all pieces: on a width of 2 the second one shows it
                    // from 0.5 to 1.
                    face.left = face.fit ? x / width : 0;
                    face.top = face.fit ? y / height : 0;
                    face.right = face.fit ? x1 / width : (x1 - x) / tile;
                    face.bottom = face.fit ? y1 / height : (y1 - y) / tile;
                    // Has to come after the edges are set, since it reads them and puts places in
                    // the shared picture in their stead.
                    if (box.sheet) PlaceInPicture(*box.sheet, side.normal, face);
                    face.tile = box.*side.tile;
                    face.glow = box.glow;
                    face.reach = box.reach;
                    face.isScenery = inSky;
                    // The face only points to the box, so the layout has to outlive the faces and
                    // its boxes must stay where they are.
                    face.box = &box;
                    faces.push_back(face);
                }
        }
    }

    // Leaves 0 and 1 as they are but is flat at both, so that Noise has no creases where its
    // squares meet.
    float Soft(float t) { return t * t * (3 - 2 * t); }
    float Noise(float x, float z, int seed) {
        // Rounds down also below zero: -0.3 lies in square -1, 0.7 from its start. The values at
        // the four corners are then blended, so the result stays between 0 and 1.
        const int i = int(std::floor(x)), k = int(std::floor(z));
        const float u = Soft(x - float(i)), v = Soft(z - float(k));
        const float south = Chance(i, seed, k) * (1 - u) + Chance(i + 1, seed, k) * u;
        const float north = Chance(i, seed, k + 1) * (1 - u) + Chance(i + 1, seed, k + 1) * u;
        return south * (1 - v) + north * v;
    }
    float Clouds(float x, float z, int seed) {
        const float large = Noise(x, z, seed);
        const float middle = Noise(x * 2.1f, z * 2.1f, seed + 1);
        const float small = Noise(x * 4.3f, z * 4.3f, seed + 2);
        // The weights add up to 1, which keeps the range of Noise.
        return large * 0.55f + middle * 0.3f + small * 0.15f;
    }
    // Land is brighter and darker in patches of 9 cells, warmer and cooler in patches of 14.
    Vector3 LandTint(float x, float z, float cell) {
        // Brightness varies by up to 0.17 either way and warmth by 0.08, which raises red as it
        // lowers blue. Clouds uses three seeds from the given one on, so 40 and 50 don't overlap.
        const float bright = 1 + (Clouds(x / 9 / cell, z / 9 / cell, 40) - 0.5f) * 0.34f;
        const float warm = (Clouds(x / 14 / cell, z / 14 / cell, 50) - 0.5f) * 0.16f;
        return {bright * (1 + warm), bright, bright * (1 - warm)};
    }

    // Far scenery is looked at from the middle of the map, from at most 30 m high:
    // is this place hidden behind the land before it?
    bool IsBehindLand(const Land& land, const Vector3& place) {
        // Nine eyes are tried, and a single one with a free view is enough to keep the place.
        for (const float x : {-45.f, 0.f, 45.f})
            for (const float z : {-50.f, 0.f, 60.f}) {
                const Vector3 eye{x, 30, z};
                const int steps = int(std::ceil(std::hypot(place.x - x, place.z - z) / land.cell));
                bool hidden = false;
                // Walks from the place toward the eye, about one cell at a time. The first step is
                // left out, as the land right at the place would often hide it from itself.
                for (int i = 2; i < steps && !hidden; i++) {
                    const Vector3 between = place + (eye - place) * (float(i) / float(steps));
                    hidden = land.Height(between.x, between.z) > between.y;
                }
                if (!hidden) return false;
            }
        return true;
    }

    class LandFaces {
    public:
        LandFaces(const Land& land, std::vector<Face>& faces)
            : _land(land),
              _faces(faces),
              _tile(land.isScenery ? land.cell : 1),
              _patch(land.isSeenFromAbove ? land.cell * 3 : land.cell) {}

        void Add() {
            const float cell = _land.cell;
            for (int row = 0; row < _land.depth; row++)
                for (int column = 0; column < _land.width; column++) {
                    const float top = _land.CellHeight(column, row);
                    const float x = _land.left + float(column) * cell;
                    const float z = _land.south + float(row) * cell;
                    // A cell without land gets neither ground nor walls.
                    if (top == Land::None) continue;
                    const Vector3 a{x, top, z}, b{x + cell, top, z}, c{x + cell, top, z + cell}, d{x, top, z + cell};
                    // The empty Wall has no height, so the ground keeps its plain brightness.
                    Add({a, b, c, d}, Vector3::Up, _land.SoilOf(column, row).top, cell, {});
                    // From left to right as seen from outside.
                    AddSide(column, row, 1, 0, b, c);
                    AddSide(column, row, -1, 0, d, a);
                    AddSide(column, row, 0, 1, c, d);
                    AddSide(column, row, 0, -1, a, b);
                }
        }

    private:
        // Down in whole tiles; the first piece may be lower.
        void AddSide(int column, int row, int dx, int dz, const Vector3& left, const Vector3& right) {
            // Beyond the known land nothing is built, so its border stays open.
            if (!_land.Knows(column + dx, row + dz)) return;
            const Soil& soil = _land.SoilOf(column, row);
            // The wall ends at the neighbor's ground. Where that is as high or higher, the loop
            // below doesn't run, so a step between two cells is built once, from the higher one.
            const float floor = std::max(_land.isScenery ? -2 : _land.low - 1, _land.CellHeight(column + dx, row + dz));
            const Vector3 outward{float(dx), 0, float(dz)};
            const auto at = [](const Vector3& place, float y) { return Vector3{place.x, y, place.z}; };
            for (float high = left.y; high > floor + 1e-4f;) {
                // The next tile border below `high`, counted from the lowest land. With tiles of 1
                // m and low = 0, a wall from 2.5 down to 0 is cut at 2 and 1. The allowance skips
                // a border that `high` misses only by rounding, which would give a piece of no
                // height.
                const float whole = std::ceil((high - _land.low) / _tile - 1 - 1e-4f) * _tile + _land.low;
                const float next = std::max(floor, whole);
                const float foot = next < high ? next : std::max(floor, high - _tile);
                // The uppermost piece has a tile of its own, such as one with an edge of grass;
                // those under it share another.
                const int tile = high == left.y ? soil.side : soil.below;
                // Each piece is told the foot and edge of the whole wall, so that the shading runs
                // on from one to the next.
                Add({at(left, foot), at(right, foot), at(right, high), at(left, high)}, outward, tile,
                    std::min(_tile, high - foot), {floor, left.y});
                high = foot;
            }
        }

        // High walls are darker at their foot and lighter at their edge.
        struct Wall {
            float foot = 0, edge = 0;
            // A wall from 0 to 10 m goes from 0.86 at the foot over 0.96 at 5 m to 1.06 at the
            // edge. Below 4 m it stays at 1, which also spares the ground a division by zero.
            float Bright(float y) const { return edge - foot < 4 ? 1 : Lerp(0.86f, 1.06f, (y - foot) / (edge - foot)); }
        };
        void Add(const Vector3 (&places)[4], const Vector3& normal, int tile, float height, const Wall& wall) {
            // On walls the last two corners are the upper ones. Land that isn't scenery keeps all
            // its faces.
            if (_land.isScenery && !IsSeen((places[2] + places[3]) / 2, normal)) return;
            Face face{};
            for (int k = 0; k < 4; k++) {
                face.corners[k] = _land.pose.Point(places[k]);
                // The color hangs on the corner's place before the pose, so faces that meet in a
                // corner get the same land color there.
                face.tints[k] = LandTint(places[k].x, places[k].z, _patch) * wall.Bright(places[k].y);
            }
            face.normal = _land.pose.rotation * normal;
            face.right = _land.cell / _tile;
            face.bottom = height / _tile;
            face.tile = tile;
            face.reach = 2;
            face.isScenery = _land.isScenery;
            _faces.push_back(face);
        }

        // Whether anybody on the map sees a face of its scenery, by the face's upper edge.
        bool IsSeen(const Vector3& edge, const Vector3& normal) const {
            constexpr float flownOver = 420;  // meters around the middle: the carrier's camera looks from there, too
            const Vector3 onMap = _land.pose.Point(edge), way = _land.pose.rotation * normal;
            // Positive when the face is turned away from the middle of the map. Ground that faces
            // straight up gives 0 and passes.
            const bool looksAway = way.x * onMap.x + way.z * onMap.z > (_land.isSeenFromAbove ? flownOver : 0);
            if (looksAway) return false;
            // Near scenery and what is seen from above skip the costly test of the views.
            if (_land.isSeenFromAbove || std::hypot(edge.x, edge.z) <= 150) return true;
            // The eyes are at 30 m, so flat ground above 34 m shows them only its underside.
            if (normal.y && edge.y > 34) return false;
            // Moved a little outward and up, so that the face's own cell doesn't count as hiding
            // it.
            return !IsBehindLand(_land, edge + Vector3{normal.x, 1, normal.z} * 0.1f);
        }

        const Land& _land;
        std::vector<Face>& _faces;
        float _tile;   // meters; only on scenery it grows with the cells
        float _patch;  // a ninth of those in which the land is brighter or darker
    };

    // Two crossed upright pictures, dark at the foot, turned by chance.
    void AddPlant(const Layout::Plant& plant, std::vector<Face>& faces) {
        const Vector3 at = plant.foot;
        // Up to 3 radians, taken from the place of the foot, so that plants in a row don't all
        // stand alike.
        const float angle = Chance(int(at.x * 7), 1, int(at.z * 7)) * 3;
        const float bright = 1 + (Chance(int(at.x * 9), 2, int(at.z * 9)) - 0.5f) * 0.24f;
        const Vector3 tint = plant.tint.value_or(Vector3::One) * bright, up = Vector3::Up * plant.height;
        // The second picture stands a quarter turn from the first.
        for (const float turn : {angle, angle + 1.5707963f}) {
            const Vector3 half = Vector3{std::cos(turn), 0, std::sin(turn)} * (plant.width / 2);
            // Both normals point up like that of flat ground, not out of the picture.
            Face face{{at - half, at + half, at + half + up, at - half + up}, Vector3::Up, {tint, tint, tint, tint}};
            face.right = face.bottom = 1;
            face.tile = plant.tile;
            face.fit = face.isPlant = true;
            faces.push_back(face);
        }
    }
}

std::vector<Face> FacesOf(const Layout& layout, int part, bool inSky) {
    std::vector<Face> faces;
    for (const Layout::Box& box : layout.boxes)
        if (box.part == part) AddBox(box, inSky, faces);
    // Land and plants belong to part 0, so other parts consist of boxes alone.
    if (part) return faces;
    for (const Land& land : layout.lands) LandFaces(land, faces).Add();
    for (const Layout::Plant& plant : layout.plants) AddPlant(plant, faces);
    return faces;
}
