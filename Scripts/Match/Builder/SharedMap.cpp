/*
 * Turns a built map into text for sending and back, and sifts what arrives. Pack writes JSON,
 * compresses it and encodes it as Base64; Unpack undoes this in reverse order, and Read parses the
 * JSON and applies the limits. Blocks that fail are blanked in place, while points that fail are
 * erased.
 */
#include "SharedMap.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "BuildPoints.h"
#include "BuiltMap.h"
#include "Engine/Data/Bytes.h"
#include "Engine/Data/Json.h"
#include "Engine/Models/ModelData.h"
#include "FillabilityIndicator.h"
#include "Settling.h"

using Marrow::Legacy::MapCraft::MapPosition;
using Marrow::Legacy::MapCraft::ProductPosition;
using Marrow::Legacy::MapCraft::SpecialPoint;
using Marrow::Legacy::MapCraft::SpecialPosition;

std::string SharedMap::Pack(const UserMaps::Map& map) { return Bytes::ToBase64(Bytes::Compress(Json::Write(map))); }
std::string SharedMap::Unpack(const std::string& packed) {
    // This is 2,097,152. A short text can expand into a huge one, so the expansion itself has to
    // be limited.
    constexpr size_t most = 2 << 20;  // bytes
    const std::optional<std::string> compressed = Bytes::FromBase64(packed);
    return compressed ? Bytes::Expand(*compressed, most).value_or("") : "";
}

static bool IsWithin(const MapPosition& one, float meters) {
    return std::abs(one.pX) <= meters && std::abs(one.pZ) <= meters;
}
static bool IsOnLand(const MapPosition& one) {
    constexpr float side = BuiltMap::Edge + 6, lowest = -20, highest = 180;  // meters
    // A position that is not a number already fails the comparisons; rotations have no range to be
    // compared with, so they need isfinite.
    return IsWithin(one, side) && one.pY >= lowest && one.pY <= highest && std::isfinite(one.rX) &&
        std::isfinite(one.rY) && std::isfinite(one.rZ);
}

// It keeps its place in the list, by which all games know the blocks.
static ProductPosition Nothing() {
    ProductPosition nothing;
    nothing.id = -1;
    return nothing;
}

std::optional<UserMaps::Map> SharedMap::Read(const std::string& json) {
    constexpr size_t mostTriangles = FillabilityIndicator::maxCountTriangles, mostElements = 5'000;
    constexpr float farthestPoint = BuiltMap::Edge - 0.5f;  // behind it is a wall
    UserMaps::Map map;
    if (json.empty() || !Json::Read(json, map)) return {};

    size_t triangles = 0, elements = 0;
    for (ProductPosition& one : map.products) {
        const ModelData* const model = IsOnLand(one) ? ModelData::Find(one.Name()) : nullptr;
        const size_t more = model ? model->indices.size() / 3 : 0;
        // A block that would exceed the triangles is blanked without being counted, and the loop
        // goes on, so a smaller one after it may still fit.
        if (!model || elements == mostElements || triangles + more > mostTriangles) {
            one = Nothing();
            continue;
        }
        triangles += more;
        elements++;
    }
    std::map<int, int> points;
    std::erase_if(map.spec, [&](const SpecialPosition& one) {
        // The count rises only for points that passed both checks of their place, so those far out
        // use up nothing of their kind's limit. Of the others the first in the list stay.
        return !IsOnLand(one) || !IsWithin(one, farthestPoint) || ++points[one.id] > BuildPoints::Most(one.Name());
    });
    // Whoever begins below the ground falls for ever.
    const ModelData& land = *ModelData::Find(BuiltMap::ModelOfTerrain(map.terrain, map.material));
    for (SpecialPosition& one : map.spec) one.pY = std::max(one.pY, Settling::HeightAt(land, one.pX, one.pZ));
    if (!map.IsFinished() || !points[int(SpecialPoint::Respawn_Red)] || !points[int(SpecialPoint::Respawn_Blue)])
        return {};
    return map;
}
