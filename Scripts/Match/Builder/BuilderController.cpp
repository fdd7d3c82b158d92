#include "BuilderController.h"

#include <algorithm>

#include "BlocksParamsData.h"
#include "BuildElementsController.h"
#include "BuiltMap.h"
#include "Events.h"
#include "FinishBuildController.h"
#include "GameMode.h"
#include "GlobalVariables.h"
#include "ModeController.h"
#include "RenderPreviewMap.h"
#include "TerrainController.h"
#include "WalkBegin.h"

using namespace Marrow::Legacy::MapCraft;

static constexpr int slot = 1;  // of the player's maps

void BuilderController::OnCreated() {
    Instance = this;
    GlobalVariables::isWalking = false;
    if (!OfRoom) ModeController::SetModeGame(int(GameMode::BuilderMode));
    CountWhatMayStand();
    ShowBuilding(!OfRoom);
    Events::broadcastString.Add({this, [this](const std::string& word) {
                                     if (word == "StopWalk") StopTest();
                                 }});
}

void BuilderController::CountWhatMayStand() {
    constexpr int many = 20;
    MyElements.clear(), UsedElements.clear();
    for (const BlocksParamsItem& block : BlocksParamsData::Items()) MyElements[block.key] = many;
    for (const auto& [point, count] : {std::pair{"Respawn_Red", 5}, {"Respawn_Blue", 5}, {"CapturePoint", 1}, {"BonusPoint", 10}}) MyElements[point] = count;
    for (const auto& [name, count] : MyElements) UsedElements[name] = 0;
}

void BuilderController::SetCurrentMapName(const std::string& name) {
    if (_name == name) return;
    _name = name;
    BuildElementsController::changed = true;
}

// --- From the map to the scene, and back

void BuilderController::LoadMap() {
    const UserMaps::Map* const own = UserMaps::GetMapData(slot);
    Show(OfRoom ? *OfRoom : own ? *own : UserMaps::Map());
    onCountsChanged();
    onMapLoaded();
}
void BuilderController::Show(const UserMaps::Map& map) {
    TerrainController::instance->Show(map);
    ShowElements(map);
    _name = map.mapName.value_or("");
    BuildElementsController::changed = false;
}
void BuilderController::ShowElements(const UserMaps::Map& map) {
    const Ref<BuildElementsController>& elements = BuildElementsController::instance;
    BuildElementsController::loadIsTrue = true;
    _unknown.clear();
    for (size_t i = 0; i < map.products.size(); i++)
        Guard("a block of the map", [&] {
            const ProductPosition& product = map.products[i];
            if (!ModelData::Find(product.Name())) return _unknown.push_back(product);
            onElementLoaded(int(i), elements->Create(product.Name(), BuiltMap::PoseOf(product))->Object());
        });
    for (const SpecialPosition& point : map.spec)
        if (elements->parentPoints->Child(point.Name())) Guard("a point of the map", [&] { elements->Create(point.Name(), BuiltMap::PoseOf(point)); });
    BuildElementsController::loadIsTrue = false;
}

template <class Position>
static Position PositionOf(const SceneObject& element) {
    Position position;
    const Vector3 place = element.Position(), angles = element.Rotation().EulerAngles();
    position.SetName(element.Name());
    position.pX = place.x, position.pY = place.y, position.pZ = place.z;
    position.rX = angles.x, position.rY = angles.y, position.rZ = angles.z;
    return position;
}
UserMaps::Map BuilderController::Map() const {
    const Ref<BuildElementsController>& elements = BuildElementsController::instance;
    UserMaps::Map map;
    for (const Ref<BuildElement>& element : elements->parentElements->GetAllBelow<BuildElement>())
        map.products.push_back(PositionOf<ProductPosition>(*element->Object()));
    map.products.insert(map.products.end(), _unknown.begin(), _unknown.end());
    for (const Ref<BuildElement>& element : elements->parentPoints->GetAllBelow<BuildElement>()) map.spec.push_back(PositionOf<SpecialPosition>(*element->Object()));
    TerrainController::instance->WriteTo(map);
    map.mapName = _name;
    map.SetFinished(FinishBuildController::mapFinished());
    return map;
}

void BuilderController::Save() {
    UserMaps::SetMaps({Map()});
    BuildElementsController::changed = false;
}

// Each of them leaves the list that it is found in.
void BuilderController::Clear() {
    const Ref<BuildElementsController>& elements = BuildElementsController::instance;
    elements->CancelSelect();
    for (const Ref<SceneObject>& parent : {elements->parentElements, elements->parentPoints})
        for (const Ref<BuildElement>& element : parent->GetAllBelow<BuildElement>()) element->TakeOffBlock();
    _unknown.clear();
    BuildElementsController::changed = true;
}

// --- Walks

void BuilderController::StartTest() {
    if (std::exchange(GlobalVariables::isWalking, true)) return;
    UserMaps::Map map = Map();
    SpecialPosition& begin = map.spec.emplace_back();
    begin.id = int(SpecialPoint::Respawn_Deathmatch);
    const Vector3 place = WalkBegin::Find();
    begin.pX = place.x, begin.pY = place.y, begin.pZ = place.z;
    begin.rY = Camera::Main()->Object()->Rotation().EulerAngles().y;
    _before.assign(Scenes::Active().Roots().begin(), Scenes::Active().Roots().end());
    ShowBuilding(false);
    ModeController::IsInBattle = true;
    BuiltMap::Bring(map);
    Copy("MapCraft/Walk");
    onTestMapStart();
}

// Whatever the walk has brought goes with it: the player, his shots, what he has dropped.
void BuilderController::StopTest() {
    if (!std::exchange(GlobalVariables::isWalking, false)) return;
    ModeController::IsInBattle = false;
    const std::vector<Ref<SceneObject>> now(Scenes::Active().Roots().begin(), Scenes::Active().Roots().end());
    for (const Ref<SceneObject>& root : now) {
        if (!root || std::ranges::count(_before, root)) continue;
        root->SetActive(false);
        root->Destroy();
    }
    ShowBuilding(true);
    onTestMapStop();
}

void BuilderController::ShowBuilding(bool state) const {
    for (const Ref<SceneObject>& part : _building) part->SetActive(state);
}
