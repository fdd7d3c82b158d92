/*
 * Tells which tile a face of a model shows at a given place. The search goes through the model's
 * solid batches, brings the place into each one's units and tests triangle by triangle until one
 * lies at the place and looks roughly the same way as the normal. That triangle's layer is an
 * index into a list of names and materials, which is read from the XML on first use and kept from
 * then on. Name and material come from the same search, so both speak of the same face.
 */
#include "Surfaces.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "Engine/Content/DataFile.h"
#include "Engine/Content/Resources.h"

namespace {
    struct Tile {
        std::string name, material;
    };
    // Of each layer of the tile texture: first come the tiles, then the mixes.
    std::vector<Tile> ReadTiles() {
        std::vector<Tile> tiles;
        const std::filesystem::path found = Resources::Find("Tiles/tiles", ".xml");
        if (found.empty()) return tiles;
        const DataFile file(found, "Tiles/tiles");
        std::map<std::string, std::string> known;
        // An entry's index is its layer, so entries must not be sorted or left out. The material
        // is also noted under the name, for the mixes to look up.
        const auto add = [&](const pugi::xml_node& tile, const std::string& material) {
            const std::string name = tile.attribute("name").value();
            tiles.push_back({name, known[name] = material});
        };
        for (const pugi::xml_node& tile : file.Top().children("tile")) add(tile, tile.attribute("material").value());
        // A mix takes over the material of the tile that it is of; an unknown name gives an empty
        // one. The reference stays good while add puts in the mix's own name, as a std::map
        // doesn't move its entries.
        for (const pugi::xml_node& mix : file.Top().children("mix")) add(mix, known[mix.attribute("of").value()]);
        return tiles;
    }
    const std::vector<Tile>& Tiles() {
        static const std::vector<Tile> tiles = ReadTiles();
        return tiles;
    }

    bool IsInside(const ModelData::Batch& batch, const Vector3& place, float margin) {
        for (int axis = 0; axis < 3; axis++)
            if (place[axis] < batch.lowest[axis] - margin || place[axis] > batch.highest[axis] + margin) return false;
        return true;
    }
}

Bounds Surfaces::SpaceOf(const ModelData& model) {
    if (model.batches.empty()) return {};
    Bounds space{model.batches.front().lowest, model.batches.front().highest};
    for (const ModelData::Batch& batch : model.batches) {
        space.Include(batch.lowest);
        space.Include(batch.highest);
    }
    return space;
}

// None where there is no face.
static const Tile* Find(const ModelData& model, const Vector3& place, const Vector3& normal) {
    constexpr float near = 0.05f, hair = 256;  // meters from the face; off an edge, as an area in the batch's units

    for (const ModelData::Batch& batch : model.batches) {
        if (batch.from > 0 || batch.kind != ModelData::Kind::Solid || batch.parts > 0 || !IsInside(batch, place, near))
            continue;
        // Corners are whole numbers in the batch's units, so the one place is converted rather
        // than every corner. Distances are multiplied back into meters below.
        const Vector3 local = (place - batch.origin) * (1 / batch.unit);
        const uint32_t* const indices = &model.indices[batch.firstIndex];
        for (uint32_t i = 0; i < batch.indices; i += 3) {
            const ModelVertex& first = model.vertices[indices[i]];
            const int8_t* const out = first.normal;
            const Vector3 outward = Vector3{float(out[0]), float(out[1]), float(out[2])} / 127;
            // Up to about 45 degrees off passes; the back of a thin wall doesn't.
            if (Vector3::Dot(outward, normal) < 0.7f) continue;
            const auto corner = [&](uint32_t number) {
                const int16_t* const at = model.vertices[indices[i + number]].place;
                return Vector3{float(at[0]), float(at[1]), float(at[2])};
            };
            const Vector3 corners[] = {corner(0), corner(1), corner(2)};
            if (std::abs(Vector3::Dot(local - corners[0], outward)) * batch.unit > near) continue;
            // Inside lies what is on the same side of all three edges.
            float least = 0, most = 0;
            for (int k = 0; k < 3; k++) {
                const Vector3 edge = corners[(k + 1) % 3] - corners[k];
                const float side = Vector3::Dot(Vector3::Cross(edge, local - corners[k]), outward);
                least = std::min(least, side);
                most = std::max(most, side);
            }
            // Either winding will do. Sides of 900, 4000 and -100 are inside, as -100 is within a
            // hair of the edge; with -900 instead they are not. A layer that the list doesn't know
            // is passed over and the search goes on.
            if ((least > -hair || most < hair) && first.layer < Tiles().size()) return &Tiles()[first.layer];
        }
    }
    return nullptr;
}

std::string Surfaces::TileAt(const ModelData& model, const Vector3& place, const Vector3& normal) {
    const Tile* const tile = Find(model, place, normal);
    return tile ? tile->name : "";
}
std::string Surfaces::MaterialAt(const ModelData& model, const Vector3& place, const Vector3& normal) {
    const Tile* const tile = Find(model, place, normal);
    return tile ? tile->material : "";
}
