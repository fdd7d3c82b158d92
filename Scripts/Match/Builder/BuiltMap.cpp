/*
 * Puts a player's map together as one model: ground and bounds from the terrain, surroundings
 * mostly from the sky, boxes from the blocks, and points from the special points. Bring registers
 * it under Name.
 */
#include "BuiltMap.h"

#include "BuildPoints.h"
#include "Covered.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Physics/ModelShape.h"

using Marrow::Legacy::MapCraft::MapPosition;

Pose BuiltMap::PoseOf(const MapPosition& place) {
    return {{place.pX, place.pY, place.pZ}, Quaternion::Euler({place.rX, place.rY, place.rZ}), Vector3::One};
}

// The fallback isn't looked up here, so it has to exist: Bring dereferences what it finds under
// the returned name.
static std::string Known(const std::string& model, const std::string& first) {
    return ModelData::Find(model) ? model : first;
}
std::string BuiltMap::ModelOfTerrain(int terrain, int material) {
    // Both numbers fall back together: if terrain 2 lacks texture 3, the result is terrain 1 with
    // texture 1.
    return Known("Terrain_" + std::to_string(terrain) + "-Texture_" + std::to_string(material), "Terrain_1-Texture_1");
}
std::string BuiltMap::ModelOfSky(int sky) { return Known("Sky_" + std::to_string(sky), "Sky_1"); }

static void Add(const ModelData& element, const Pose& place, ModelData& map) {
    const std::vector<Pose> parts = ModelShape::PartsAt(element, place);
    // Boxes move from their element's parts into the map's space, and all belong to part 0, the
    // only one the map has.
    for (const ModelData::Box& box : element.boxes)
        map.boxes.push_back({0, parts[size_t(box.part)] * box.pose, box.size});
}

void BuiltMap::Bring(const UserMaps::Map& built, std::optional<Pose> begin) {
    const ModelData& land = *ModelData::Find(ModelOfTerrain(built.terrain, built.material));
    const ModelData& sky = *ModelData::Find(ModelOfSky(built.sky));
    ModelData map;
    map.parts = {{Name, -1, {}}};
    map.lands = land.lands;
    map.boxes = land.boxes;
    map.bounds = land.bounds;
    map.surroundings = sky.surroundings;
    // These two belong to the land, so they must be set after the sky's surroundings have been
    // copied whole.
    map.surroundings.waterLevel = land.surroundings.waterLevel;
    map.surroundings.shadowSpan = land.surroundings.shadowSpan;
    for (const auto& product : built.products)
        if (const ModelData* const element = ModelData::Find(product.Name())) Add(*element, PoseOf(product), map);
    // The land's boxes come first, so their number marks where the blocks begin: with 10 of them,
    // box 10 is the first of a block.
    map.rooms = Covered::Rooms(map, land.boxes.size());
    for (const auto& point : built.spec)
        if (const std::string& name = BuildPoints::InMatch(point.Name()); !name.empty())
            map.points.push_back({name, 0, PoseOf(point), "", ""});
    if (begin) map.points.push_back({"Spawn", 0, *begin, "", ""});
    ModelData::Bring(Name, std::move(map));
}
