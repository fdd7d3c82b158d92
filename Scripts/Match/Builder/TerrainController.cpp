/*
 * Switches the land, surface, sky and surroundings of the map that is built, and translates
 * between their names and the numbers in a UserMaps::Map. A change stores the new name, loads its
 * model and ends in Changed, which tells the rest of the builder. Land and surface share one
 * model, so either of them reloads it; a new land also moves what stands on it.
 */
#include "TerrainController.h"

#include <algorithm>
#include <charconv>

#include "BuildElementsController.h"
#include "BuilderController.h"
#include "BuiltMap.h"
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Physics/MeshCollider.h"
#include "Settling.h"

// Reads the digits after the last underscore: Terrain_12 gives 12. Without an underscore npos + 1
// wraps to 0, so it reads from the start; where no digits follow, the number stays 0.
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
static Bounds InWorld(const PlacedElement& element) {
    // It begins as a single point and grows over all eight corners, since two opposite corners of
    // a turned element don't span its box in the world.
    Bounds world{element.pose.Point(element.size.lowest), element.pose.Point(element.size.lowest)};
    for (const float x : {element.size.lowest.x, element.size.highest.x})
        for (const float z : {element.size.lowest.z, element.size.highest.z})
            for (const float y : {element.size.lowest.y, element.size.highest.y})
                world.Include(element.pose.Point({x, y, z}));
    return world;
}
void TerrainController::ChangeTerrain(const std::string& name) {
    // Fetched before ShowLand changes the model, as Settling needs the old land and the new one.
    const ModelData& before = *_land->Get<::Model>()->Data();
    currentTerrain = name;
    ShowLand();
    const Ref<BuildElementsController>& map = BuildElementsController::instance;
    map->CancelSelect();
    std::vector<Ref<BuildElement>> elements = map->parentElements->GetAllBelow<BuildElement>();
    // Points join the blocks in one list, so a point on a building moves along with it. The ways
    // come back in the order of this list.
    std::ranges::copy(map->parentPoints->GetAllBelow<BuildElement>(), std::back_inserter(elements));
    std::vector<Bounds> places;
    for (const Ref<BuildElement>& element : elements) places.push_back(InWorld(element->Placed()));
    const std::vector<float> ways = Settling::Find(places, before, *_land->Get<::Model>()->Data());
    for (size_t i = 0; i < elements.size(); i++) elements[i]->Raise(ways[i]);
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
    // A name without a model shows nothing, yet it stays the current one and WriteTo still writes
    // its number.
    _surroundings->Get<::Model>()->SetPath(ModelData::Find(name) ? name : "");
    Changed();
}

void TerrainController::Show(const UserMaps::Map& map) {
    // Set directly, since ChangeTerrain would also move the elements; ChangeMaterial then loads
    // the land with both names.
    currentTerrain = NameOf("Terrain_", map.terrain);
    ChangeMaterial(NameOf("Texture_", map.material));
    ChangeSky(NameOf("Sky_", map.sky));
    ChangeEnvironment(NameOf("Environment_", map.envir));
}
// A map shown with a 0 is written back with a 1, as NameOf has put the first row in its place.
void TerrainController::WriteTo(UserMaps::Map& map) const {
    map.terrain = NumberOf(currentTerrain);
    map.material = NumberOf(currentMaterial);
    map.sky = NumberOf(currentSky);
    map.envir = NumberOf(currentEnvironment);
}
