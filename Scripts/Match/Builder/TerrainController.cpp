#include "TerrainController.h"

#include <charconv>

#include "BuildElementsController.h"
#include "BuilderController.h"
#include "BuiltMap.h"
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Physics/MeshCollider.h"

static int NumberOf(const std::string& name) {
    int number = 0;
    std::from_chars(name.data() + name.rfind('_') + 1, name.data() + name.size(), number);
    return number;
}
// What was never chosen is the first one.
static std::string NameOf(const char* kind, int number) { return kind + std::to_string(std::max(1, number)); }

void TerrainController::Changed() {
    BuildElementsController::changed = true;
    BuilderController::onCountsChanged();
}

void TerrainController::ShowLand() const {
    const std::string path = BuiltMap::ModelOfTerrain(NumberOf(currentTerrain), NumberOf(currentMaterial));
    _land->Get<::Model>()->SetPath(path);
    _land->Get<MeshCollider>()->SetPath(path);
}
void TerrainController::ChangeTerrain(const std::string& name) {
    currentTerrain = name;
    ShowLand();
    Changed();
}
void TerrainController::ChangeMaterial(const std::string& name) {
    currentMaterial = name;
    ShowLand();
    Changed();
}
void TerrainController::ChangeSky(const std::string& name) {
    currentSky = name;
    const std::string path = BuiltMap::ModelOfSky(NumberOf(name));
    _sky->Get<::Model>()->SetPath(path);
    _sky->Get<Surroundings>()->map = path;
    Changed();
}
void TerrainController::ChangeEnvironment(const std::string& name) {
    currentEnvironment = name;
    _surroundings->Get<::Model>()->SetPath(ModelData::Find(name) ? name : "");
    Changed();
}

void TerrainController::Show(const UserMaps::Map& map) {
    currentMaterial = NameOf("Texture_", map.material);
    ChangeTerrain(NameOf("Terrain_", map.terrain));
    ChangeSky(NameOf("Sky_", map.sky));
    ChangeEnvironment(NameOf("Environment_", map.envir));
}
void TerrainController::WriteTo(UserMaps::Map& map) const {
    map.terrain = NumberOf(currentTerrain), map.material = NumberOf(currentMaterial);
    map.sky = NumberOf(currentSky), map.envir = NumberOf(currentEnvironment);
}
