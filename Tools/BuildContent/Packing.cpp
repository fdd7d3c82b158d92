/*
 * Turns a layout and its drawn faces into the lists of a ModelData. AddLayout writes what isn't
 * drawn, with poses and places taken from the outside into the part they belong to. Add sorts
 * faces by chunk, level, kind and moving part, and AddBatch appends each such group as vertices,
 * indices and one batch. Whether the data is a map has to be settled before Add, since chunks,
 * joints and sorting depend on it.
 */
#include "Packing.h"

#include <algorithm>

#include "Engine/Describe/Type.h"

namespace {
    // `one` is the byte that stands for 1. Clamped before the cast, since a float outside the
    // range of a byte has no defined result there.
    uint8_t Byte(float value, float one) { return uint8_t(Clamp(std::round(value * one), 0.f, 255.f)); }
    void Write(uint8_t (&to)[3], const Vector3& color) {
        // With 170 for 1 there is room for colors up to 1.5: 1.2 becomes 204, and 2 is cut to 255.
        for (int i = 0; i < 3; i++) to[i] = Byte(color[i], 170);
    }
    Vector3 Least(const Vector3& a, const Vector3& b) {
        return {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)};
    }
    Vector3 Most(const Vector3& a, const Vector3& b) { return -Least(-a, -b); }

    // Starts inside out, so the first place included sets both corners.
    struct Bounds {
        Vector3 lowest = Vector3::One * 1e9f, highest = Vector3::One * -1e9f;
        void Include(const Vector3& place) {
            lowest = Least(lowest, place);
            highest = Most(highest, place);
        }
    };
}

Pose Packer::FromPart(int part, const Pose& pose) const {
    const Pose& above = _layout.parts[part].pose;
    const Quaternion rotation = above.rotation.Inverse() * pose.rotation;
    // Divides by x alone, so it holds for parts that are scaled evenly.
    return {above.PointFromOutside(pose.position), rotation, pose.scale / above.scale.x};
}

// The joint on the model itself that a part hangs on.
int Packer::FirstJoint(int part) const {
    while (part && _layout.parts[part].parent) part = _layout.parts[part].parent;
    // With 5 on 2 and 2 on 0, part 5 gives 2. Part 0 gives itself, before its negative parent
    // could be used as a number.
    return part;
}

void Packer::AddLayout() {
    for (const Layout::Part& part : _layout.parts)
        _data.parts.push_back({part.name, part.parent, part.parent < 0 ? Pose{} : FromPart(part.parent, part.pose)});
    for (const Layout::Point& point : _layout.points) {
        const Pose pose = FromPart(point.part, point.pose);
        _data.points.push_back({point.name, point.part, pose, point.model, point.text, point.group});
    }
    for (const Layout::Lamp& lamp : _layout.lamps) {
        const Vector3 place = _layout.parts[lamp.part].pose.PointFromOutside(lamp.place);
        const Color light{lamp.light.x, lamp.light.y, lamp.light.z};
        _data.lamps.push_back({lamp.part, place, light, lamp.reach, lamp.halo});
    }
    for (const Layout::Obstacle& obstacle : _layout.obstacles) {
        const Pose pose = FromPart(obstacle.part, obstacle.pose);
        // The size is multiplied by the scale left within the part, so that it is measured in the
        // part's own units like the place.
        _data.boxes.push_back({obstacle.part, {pose.position, pose.rotation}, obstacle.size * pose.scale});
    }
    for (const Land& land : _layout.lands) {
        if (land.isScenery) continue;
        // Marks cells' corners without land. Other heights count from the lowest, which goes into
        // the origin: 5 above a low of 2 is kept as 3.
        constexpr float none = std::numeric_limits<float>::quiet_NaN();
        _data.lands.push_back({{land.left, land.low, land.south}, land.cell, land.width, land.depth});
        for (const float height : land.Heights())
            _data.lands.back().heights.push_back(height == Land::None ? none : height - land.low);
    }
}

void Packer::Add(const std::vector<Level>& levels, const Look& look) {
    struct Content {
        Bounds bounds;
        // Levels are told apart by address, so `levels` must stay in place until the batches are
        // written.
        std::map<std::tuple<const Level*, ModelData::Kind, int>, std::vector<const DrawnFace*>> faces;
    };
    std::map<Chunk, Content> chunks;
    for (const Level& level : levels)
        for (const DrawnFace& face : level.faces) {
            const Vector3 middle = (face.corners[0].place + face.corners[2].place) / 2;
            // A face with a `stand` goes to the chunk of that place, even if its own middle lies
            // across the border.
            Content& chunk = chunks[_data.isMap ? Chunk::Of(face.stand.value_or(middle), face.isScenery) : Chunk{}];
            // Taken over all levels and kinds, so the batches of a chunk share the same bounds.
            for (const auto& corner : face.corners) chunk.bounds.Include(corner.place);
            ModelData::Kind kind = ModelData::Kind::Solid;
            if (face.isPlant || _art.TheTiles().IsCut(face.tile)) kind = ModelData::Kind::Cut;
            // Comes last, as being see-through outweighs cut tiles.
            if (look.alpha < 1) kind = ModelData::Kind::Clear;
            // On maps each thing that moves is drawn by itself, and all else with less work;
            // a model is quickest in one piece.
            chunk.faces[{&level, kind, _data.isMap ? FirstJoint(face.part) : 0}].push_back(&face);
        }
    for (const auto& [place, chunk] : chunks)
        for (const auto& [key, faces] : chunk.faces) {
            const auto& [level, kind, firstPart] = key;
            const ModelData::Batch batch{
                .kind = kind,
                .castsShadow = look.castsShadow && level->castsShadow,
                .firstPart = uint16_t(firstPart),
                .fog = look.fog,
                .alpha = look.alpha,
                .lowest = chunk.bounds.lowest,
                .highest = chunk.bounds.highest,
                .from = level->from,
                .to = level->to,
            };
            AddBatch(faces, batch);
        }
}

// On maps the ground comes last, since much stands before it.
static int SideOf(const DrawnFace* face) {
    // About 0.8 degrees off the axis at most. All else, such as ground, ceilings and slopes, falls
    // into side 4 and is sorted last.
    constexpr float straight = 0.9999f;
    const Vector3& n = face->normal;
    return n.x > straight ? 0 : n.z > straight ? 1 : n.x < -straight ? 2 : n.z < -straight ? 3 : 4;
}
// Of faces that look the same way, whoever sees them has the foremost before the others:
// drawn first, they spare the work on what they hide.
static float BehindOthers(const DrawnFace* face) {
    // Of two walls facing +x at 3 and 8, the one at 8 gets -8 and so comes first.
    return -Vector3::Dot((face->corners[0].place + face->corners[2].place) / 2, face->normal);
}

void Packer::AddBatch(std::vector<const DrawnFace*> faces, ModelData::Batch batch) {
    // The origin is a whole meter and the unit a power of two, so that equal places in two chunks stay equal.
    Bounds bounds;
    const auto placeOf = [&](const DrawnFace& face, const Vector3& place) {
        return face.part ? _layout.parts[face.part].pose.PointFromOutside(place) : place;
    };
    for (const DrawnFace* face : faces) {
        // Counts from the first part to the highest used, gaps included: parts 2 and 5 with a
        // first of 2 make 4.
        if (face->part) batch.parts = std::max(batch.parts, uint32_t(face->part + 1 - batch.firstPart));
        for (const auto& corner : face->corners) bounds.Include(placeOf(*face, corner.place));
    }
    if (batch.parts > ModelData::MostParts)
        throw BadValue("at most " + std::to_string(ModelData::MostParts) + " parts can move together");
    // Only a batch without moving parts gets an origin of its own; with them, places count from
    // each part's joint.
    if (!batch.parts) {
        const Vector3 middle = (bounds.lowest + bounds.highest) / 2;
        batch.origin = {std::round(middle.x), std::round(middle.y), std::round(middle.z)};
        // The sea is wide, so its unit is large, and lies a little above beaches.
        if (bounds.lowest.y == bounds.highest.y) batch.origin.y = middle.y;
    }
    const Vector3 reach = Most(bounds.highest - batch.origin, batch.origin - bounds.lowest);
    // Rounded up, so that the farthest place still fits into 16 bits. A reach of 20 gives a unit
    // of 1/1024, and 20 becomes 20480. The least reach of 0.5 keeps a tiny or flat batch from a
    // logarithm of zero.
    batch.unit = std::exp2(std::ceil(std::log2(std::max({reach.x, reach.y, reach.z, 0.5f}) / 32767)));

    batch.firstIndex = uint32_t(_data.indices.size());
    batch.indices = uint32_t(faces.size()) * 6;
    const auto turnOf = [](const DrawnFace* face) { return std::pair(SideOf(face), BehindOthers(face)); };
    // Sorted by side first and depth second. Cut, clear and moving faces keep the order in which
    // they came.
    if (_data.isMap && !batch.parts && batch.kind == ModelData::Kind::Solid)
        std::ranges::stable_sort(faces, {}, turnOf);
    for (const DrawnFace* face : faces) {
        const uint32_t first = uint32_t(_data.vertices.size());
        const auto& c = face->corners;
        Vector3 normal = face->normal;
        // The normal goes into the part's frame like the places, or the light would be wrong once
        // the part turns.
        if (face->part) normal = _layout.parts[face->part].pose.rotation.Inverse() * normal;
        // The picture repeats every 8 tiles.
        const auto start = [](float a, float b) { return std::floor(std::min(a, b) / 8) * 8; };
        // Whole pictures are taken off, which changes nothing to be seen but keeps the numbers
        // small: 13 to 17 becomes 5 to 9. At 2048 per tile, 16 bits hold just under 32 tiles.
        const float u = start(c[0].u, c[1].u), v = start(c[0].v, c[2].v);
        for (const auto& corner : c) {
            ModelVertex& vertex = _data.vertices.emplace_back();
            const Vector3 place = (placeOf(*face, corner.place) - batch.origin) / batch.unit;
            for (int i = 0; i < 3; i++) {
                vertex.place[i] = int16_t(std::lround(place[i]));
                vertex.normal[i] = int8_t(std::lround(normal[i] * 127));
            }
            // Counted from the batch's first part, to match the count in `parts`.
            vertex.part = uint16_t(face->part - batch.firstPart);
            vertex.layer = uint8_t(face->tile);
            vertex.uv[0] = uint16_t(std::lround((corner.u - u) * 2048));
            vertex.uv[1] = uint16_t(std::lround((corner.v - v) * 2048));
            Write(vertex.tint, corner.tint);
            Write(vertex.lamps, corner.lamps);
            vertex.shade = Byte(corner.shade, 255);
            vertex.glow = Byte(face->glow, 255);
        }
        // The diagonal goes where equal corners join.
        constexpr uint32_t fromFirst[] = {0, 1, 2, 0, 2, 3}, fromSecond[] = {1, 2, 3, 1, 3, 0};
        // With shades 1, 1, 1, 0 the sums are 2 and 1, so the cut runs from corner 0 to 2 and the
        // dark corner stays within one triangle.
        const bool isFirst = c[0].shade + c[2].shade >= c[1].shade + c[3].shade;
        for (const uint32_t k : isFirst ? fromFirst : fromSecond) _data.indices.push_back(first + k);
    }
    _data.batches.push_back(batch);
}
