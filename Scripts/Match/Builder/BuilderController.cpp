/*
 * Turns a stored map into land and elements in the scene, and reads the scene back into a map.
 * LoadMap empties the scene, shows the land and then the elements; Map goes the other way and adds
 * the entries of _unknown, which couldn't be shown. Whenever the counts are worked out anew,
 * onCountsChanged tells the palette. A walk hands the same map to BuiltMap, hides the building
 * parts, and ends by removing the scene roots that weren't there before it.
 */
#include "BuilderController.h"

#include <algorithm>
#include <cmath>

#include "Battle.h"
#include "BlocksParamsData.h"
#include "BuildElementsController.h"
#include "BuildPoints.h"
#include "BuiltMap.h"
#include "Dal/DAL/Settings.h"
#include "Engine/Models/ModelData.h"
#include "Events.h"
#include "FinishBuildController.h"
#include "GameMode.h"
#include "TerrainController.h"
#include "UserCraftItems.h"
#include "WalkBegin.h"

using namespace Marrow::Legacy::MapCraft;

void BuilderController::OnCreated() {
    Instance = this;
    isWalking = false;
    MyElements.clear();
    UsedElements.clear();
    CountWhatMayStand();
    Events::onUpdateCraftInfo.Add({this, [] { CountWhatMayStand(); }});  // he may buy some more
    ShowBuilding(!OfRoom);
    Events::broadcastString.Add({this, &BuilderController::Hear});
}
// Other words are ignored, and without a walk StopTest returns at once.
void BuilderController::Hear(const std::string& word) {
    if (word == "StopWalk") StopTest();
}

// Whoever plays without an account, as developers do, builds with everything.
void BuilderController::CountWhatMayStand() {
    constexpr int many = 20;
    if (DAL::Settings::HasWebHost())
        for (const auto& block : UserCraftItems::UserBlocks())
            MyElements[ProductPosition::NameOf(block.Id)] = block.Amount;
    else
        for (const BlocksParamsItem& block : BlocksParamsData::Items()) MyElements[block.key] = many;
    for (const std::string& point : BuildPoints::All()) MyElements[point] = BuildPoints::Most(point);
    // Adds a zero only for names that have no count yet. A recount in the middle of building, as
    // after a purchase, so keeps the numbers of what already stands.
    for (const auto& [name, count] : MyElements) UsedElements.try_emplace(name, 0);
    onCountsChanged();
}

void BuilderController::SetCurrentMapName(const std::string& name) {
    // The same name again must not mark the map as changed.
    if (_name == name) return;
    _name = name;
    BuildElementsController::changed = true;
}

// --- From the map to the scene, and back

void BuilderController::LoadMap() {
    const std::optional<UserMaps::Map> map = OfRoom ? OfRoom : UserMaps::BeginToBuild();
    Clear();
    Show(map.value_or(UserMaps::Map()));
    // Has to come after Show, which lowers the flag. A draft that was kept counts as unsaved work
    // from the start.
    if (!OfRoom) BuildElementsController::changed = UserMaps::HasDraft();
    onCountsChanged();
    onMapLoaded();
}
void BuilderController::Show(const UserMaps::Map& map) {
    TerrainController::instance->Show(map);
    ShowElements(map);
    _name = map.mapName.value_or("");
    // Lowered last, because Clear has raised it just before in LoadMap.
    BuildElementsController::changed = false;
}
void BuilderController::ShowElements(const UserMaps::Map& map) {
    const Ref<BuildElementsController>& elements = BuildElementsController::instance;
    BuildElementsController::loadIsTrue = true;
    _unknown = {};
    for (size_t i = 0; i < map.products.size(); i++)
        Guard("a block of the map", [&] {
            const ProductPosition& product = map.products[i];
            // An entry without a model still uses up its index, so that listeners get the place in
            // map.products: if the second of three is unknown, they hear of 0 and 2.
            if (!ModelData::Find(product.Name())) return _unknown.products.push_back(product);
            onElementLoaded(int(i), elements->Create(product.Name(), BuiltMap::PoseOf(product))->Object());
        });
    for (const SpecialPosition& point : map.spec)
        if (BuildPoints::Has(point.Name()))
            Guard("a point of the map", [&] { elements->Create(point.Name(), BuiltMap::PoseOf(point)); });
        else _unknown.spec.push_back(point);
    BuildElementsController::loadIsTrue = false;
}

template <class Position>
static Position PositionOf(const std::string& name, const Pose& pose) {
    Position position;
    const Vector3 place = pose.position, angles = pose.rotation.EulerAngles();
    // Four decimals are kept: 1.23456 becomes 1.2346. Only the height is rounded; x, z and the
    // angles aren't.
    const float height = std::round(place.y * 1e4f) / 1e4f;
    position.SetName(name);
    // A look at another land leaves no change behind: there heights lose their last digits, and -0 becomes 0.
    position.pX = place.x + 0;
    position.pY = height + 0;
    position.pZ = place.z + 0;
    position.rX = angles.x;
    position.rY = angles.y;
    position.rZ = angles.z;
    return position;
}
// That stand there, and aren't just being taken off.
static std::vector<Ref<BuildElement>> ElementsBelow(const Ref<SceneObject>& parent) {
    std::vector<Ref<BuildElement>> elements = parent->GetAllBelow<BuildElement>();
    std::erase_if(elements, [](const Ref<BuildElement>& element) { return element->Object()->IsLeaving(); });
    return elements;
}
// Elements whose Rest gives nothing are left out. The unknown entries follow the known ones, so a
// list loaded as known, unknown, known comes back with the unknown one last.
UserMaps::Map BuilderController::Map() const {
    const Ref<BuildElementsController>& elements = BuildElementsController::instance;
    UserMaps::Map map;
    for (const Ref<BuildElement>& element : ElementsBelow(elements->parentElements))
        if (const std::optional<Pose> rest = element->Rest())
            map.products.push_back(PositionOf<ProductPosition>(element->Placed().name, *rest));
    std::ranges::copy(_unknown.products, std::back_inserter(map.products));
    for (const Ref<BuildElement>& element : ElementsBelow(elements->parentPoints))
        if (const std::optional<Pose> rest = element->Rest())
            map.spec.push_back(PositionOf<SpecialPosition>(element->Placed().name, *rest));
    std::ranges::copy(_unknown.spec, std::back_inserter(map.spec));
    TerrainController::instance->WriteTo(map);
    map.mapName = _name;
    map.SetFinished(FinishBuildController::mapFinished());
    return map;
}

void BuilderController::Clear() {
    const Ref<BuildElementsController>& elements = BuildElementsController::instance;
    elements->CancelSelect();
    // ElementsBelow returns a list of its own, so taking elements off doesn't disturb the loop
    // over it.
    for (const Ref<SceneObject>& parent : {elements->parentElements, elements->parentPoints})
        for (const Ref<BuildElement>& element : ElementsBelow(parent)) element->TakeOffBlock();
    // Otherwise Map would write the unseen entries back into a map that was cleared. LoadMap
    // relies on this too, as the next map brings its own.
    _unknown = {};
    BuildElementsController::changed = true;
}

// --- Walks

void BuilderController::StartTest() {
    // The flag is set and tested in one step: a second call during a walk would note the walk's
    // own objects in _before, and StopTest would then leave them in the scene.
    if (std::exchange(isWalking, true)) return;
    BuildElementsController::instance->CancelSelect();
    const UserMaps::Map map = Map();
    const Pose begin = WalkBegin::Find();
    // Must be noted before the walk brings anything, since StopTest keeps whatever is listed here.
    _before.assign(Scenes::Active().Roots().begin(), Scenes::Active().Roots().end());
    ShowBuilding(false);
    Battle::Begin(GameMode::BuilderMode);
    // The map is brought before the walk's objects are copied, so that those which look for it by
    // name find this one.
    BuiltMap::Bring(map, begin);
    Copy("MapCraft/Walk");
    onTestMapStart();
}

// Whatever the walk has brought goes with it: the player, his shots and their holes, what he has dropped.
void BuilderController::StopTest() {
    if (!std::exchange(isWalking, false)) return;
    Battle::End();
    // A copy, because the loop destroys roots and must not depend on the scene's own list
    // meanwhile.
    const std::vector<Ref<SceneObject>> now(Scenes::Active().Roots().begin(), Scenes::Active().Roots().end());
    for (const Ref<SceneObject>& root : now) {
        if (!root || std::ranges::count(_before, root)) continue;
        root->SetActive(false);
        root->Destroy();
    }
    Effects::Clear();
    ShowBuilding(true);
}

void BuilderController::ShowBuilding(bool state) const {
    for (const Ref<SceneObject>& part : _building) part->SetActive(state);
}
