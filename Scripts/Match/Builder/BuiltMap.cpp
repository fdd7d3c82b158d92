#include "BuiltMap.h"

#include "Covered.h"
#include "Engine/Models/ModelData.h"

using Marrow::Legacy::MapCraft::MapPosition;
using Marrow::Legacy::MapCraft::SpecialPoint;

// What the points of other maps are called.
static std::string PointOf(int kind) {
    using enum SpecialPoint;
    switch (SpecialPoint(kind)) {
        case BonusPoint:
            return "Pickup";
        case Respawn_Blue:
            return "Spawn_A";
        case Respawn_Red:
            return "Spawn_B";
        case Respawn_Deathmatch:
            return "Spawn";
        case CapturePoint:
            return "Capture";
    }
    return "";
}
Pose BuiltMap::PoseOf(const MapPosition& place) { return {{place.pX, place.pY, place.pZ}, Quaternion::Euler({place.rX, place.rY, place.rZ}), Vector3::One}; }

static std::string Known(const std::string& model, const std::string& first) { return ModelData::Find(model) ? model : first; }
std::string BuiltMap::ModelOfTerrain(int terrain, int material) {
    return Known("Terrain_" + std::to_string(terrain) + "-Texture_" + std::to_string(material), "Terrain_1-Texture_1");
}
std::string BuiltMap::ModelOfSky(int sky) { return Known("Sky_" + std::to_string(sky), "Sky_1"); }

static void Add(const ModelData& element, const Pose& place, ModelData& map) {
    std::vector<Pose> parts{place};
    for (size_t i = 1; i < element.parts.size(); i++) parts.push_back(parts[size_t(element.parts[i].parent)] * element.parts[i].rest);
    for (const ModelData::Box& box : element.boxes) map.boxes.push_back({0, parts[size_t(box.part)] * box.pose, box.size});
}

void BuiltMap::Bring(const UserMaps::Map& built) {
    const ModelData &land = *ModelData::Find(ModelOfTerrain(built.terrain, built.material)), &sky = *ModelData::Find(ModelOfSky(built.sky));
    ModelData map;
    map.parts = {{Name, -1, {}}};
    map.lands = land.lands;
    map.boxes = land.boxes;
    map.bounds = land.bounds;
    map.surroundings = sky.surroundings;
    map.surroundings.waterLevel = land.surroundings.waterLevel;
    map.surroundings.shadowSpan = land.surroundings.shadowSpan;
    for (const auto& product : built.products)
        if (const ModelData* const element = ModelData::Find(product.Name())) Add(*element, PoseOf(product), map);
    map.rooms = Covered::Rooms(map, land.boxes.size());
    for (const auto& point : built.spec)
        if (const std::string name = PointOf(point.id); !name.empty()) map.points.push_back({name, 0, PoseOf(point), "", ""});
    ModelData::Bring(Name, std::move(map));
}
