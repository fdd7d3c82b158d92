#include "SceneObjectInstantiater.h"

#include "BattleRoyaleResources.h"
#include "BuiltBlock.h"
#include "Engine/Rooms/NetworkView.h"
#include "Engine/Rooms/Relay.h"
#include "LootLook.h"
#include "PickupHolder.h"
#include "RunningMatch.h"
#include "SectorObject.h"
#include "Witness.h"

// --- Numbers

int SceneObjectInstantiater::NumbersOf(const Relay::Player& player) {
    return std::max(0, player->ActorNumber()) * ofEach;
}
int SceneObjectInstantiater::GetGeneratedID() { return NumbersOf(Relay::LocalPlayer()) + _count++ % ofEach; }
void SceneObjectInstantiater::SetObjectsIDs(const SceneObject& root, int id) {
    for (const Ref<ISceneObject>& numbered : root.GetAllBelow<ISceneObject>()) numbered->SceneObjectId = id;
}

// --- Coming

// While players gather, those who come later must hear of it too.
static NetworkView::Target Others() {
    const bool gathers = RunningMatch::Now && RunningMatch::Now->IsGathering();
    return gathers ? NetworkView::Target::OthersAndLater : NetworkView::Target::Others;
}
void SceneObjectInstantiater::Tell(int idElement, int id) const {
    const Thing& thing = _things.at(id);
    _view->Call("CreateOnOthers", Others(),
        {thing.pose.position, thing.pose.rotation, idElement, id, int(thing.type), thing.resources});
}
int SceneObjectInstantiater::AddInSceneObjList(int idElement, const Vector3& position, const Quaternion& rotation,
    TYPEOBJECT type, const std::vector<int>& resources) {
    const int id = GetGeneratedID();
    _gone.erase(id);
    Create(position, rotation, idElement, id, int(type), resources);
    if (_things.contains(id)) Tell(idElement, id);
    return id;
}
void SceneObjectInstantiater::RegisterObj(int idElement, const Ref<SceneObject>& block, int id) {
    if (_gone.contains(id)) return block->Destroy();
    SetObjectsIDs(*block, id);
    _things[id] = {TYPEOBJECT::BUILD, Loot::KeyOf(idElement, TYPEOBJECT::BUILD), block->WorldPose(), {}, block, true};
}

// Blocks stand beside whoever builds them, and only the dead leave
// anything: what they had. What the map lacks the master lays there.
static bool CouldLay(const Relay::Player& player, TYPEOBJECT type, const Vector3& place) {
    if (type != TYPEOBJECT::BUILD && player == Relay::Master()) return true;
    const Ref<Witness> his = Witness::Of(player);
    if (!his || !his->CouldLay(place)) return false;
    if (!his->IsDead()) return type == TYPEOBJECT::BUILD;
    return type == TYPEOBJECT::GUNS || type == TYPEOBJECT::RESOURCE_PICKUPS;
}

// More than ever stand in one place would cost everybody near it all his time.
bool SceneObjectInstantiater::IsPlaceFull(TYPEOBJECT type, const Vector3& place) const {
    constexpr int mostBlocks = 8, mostThings = 16;
    constexpr float near = 1.4f;  // meters: less than half a block
    const auto isThere = [&](const auto& one) {
        return one.second.type == type && !one.second.isOfMap &&
            Vector3::Distance(one.second.pose.position, place) < near;
    };
    return std::ranges::count_if(_things, isThere) >= (type == TYPEOBJECT::BUILD ? mostBlocks : mostThings);
}

// Other games may say anything: each gives only numbers of its own, and not without end.
void SceneObjectInstantiater::CreateOnOthers(const Vector3& position, const Quaternion& rotation, int idElement, int id,
    int type, const std::vector<int>& resources) {
    constexpr int most = 2000;
    const Relay::Player sender = NetworkView::Sender();
    if (!sender || resources.size() > size_t(BattleRoyaleResources::ResType::Count)) return;
    const int first = NumbersOf(sender);
    if (id < first || id - first >= ofEach) return;
    if (std::distance(_things.lower_bound(first), _things.upper_bound(first + (ofEach - 1))) >= most) return;
    if (IsPlaceFull(TYPEOBJECT(type), position)) return;
    if (!CouldLay(sender, TYPEOBJECT(type), position))
        return Witness::Doubt(sender, "something lies where he can't have put it");
    _gone.erase(id);  // others can't remove what isn't made yet
    Create(position, rotation, idElement, id, type, resources);
}
void SceneObjectInstantiater::Create(const Vector3& position, const Quaternion& rotation, int idElement, int id,
    int type, const std::vector<int>& resources) {
    constexpr float farthest = 2000, near = 40;  // meters; no map is as large; whoever has taken it stood there
    const auto gone = _gone.find(id);
    const bool isGone = gone != _gone.end() && (!gone->second || Vector3::Distance(*gone->second, position) < near);
    if (_things.contains(id) || isGone || position.Length() > farthest) return;
    const Pose pose{position, rotation.Normalized()};
    Thing thing{TYPEOBJECT(type), Loot::KeyOf(idElement, TYPEOBJECT(type)), pose, resources, {}, false};
    if (thing.item.empty())
        return Log::Error("There is no thing " + std::to_string(idElement) + " of the kind " + std::to_string(type));
    thing.place = MakePlace(thing);
    _things[id] = thing;
    _toBuild.push_back(id);
}

// Small things are seen from less far than trees and walls.
Ref<SceneObject> SceneObjectInstantiater::MakePlace(const Thing& thing) {
    constexpr int small = 3, large = 8;  // sectors
    const Ref<SceneObject> place = SceneObject::Make(thing.item, Object());
    place->SetPosition(thing.pose.position);
    place->SetRotation(thing.pose.rotation);
    place->Add<SectorObject>()->distanceVision = thing.type < TYPEOBJECT::ARMOR ? large : small;
    return place;
}

// Many may come at once, such as the loot of a whole map: a few in each frame.
void SceneObjectInstantiater::OnFrame() {
    constexpr size_t most = 3;
    const size_t count = std::min(most, _toBuild.size());
    const std::vector<int> now(_toBuild.begin(), _toBuild.begin() + long(count));
    _toBuild.erase(_toBuild.begin(), _toBuild.begin() + long(count));
    for (const int id : now)
        if (const auto thing = _things.find(id); thing != _things.end() && thing->second.place)
            Build(thing->second, id);
}
static const char* TemplateOf(TYPEOBJECT type) {
    if (type == TYPEOBJECT::BUILD) return "Loot/Block";
    return type == TYPEOBJECT::RESOURCE_CONTAINER ? "Loot/Box" : "Loot/Pickup";
}
void SceneObjectInstantiater::Build(const Thing& thing, int id) {
    At at(thing.place);
    at.prepare = [&](SceneObject& made) {
        made.SetName(thing.item);
        if (const Ref<PickupHolder> holder = made.Get<PickupHolder>()) {
            holder->type = thing.type;
            holder->resource = thing.resources;
            made.Get<LootLook>()->Show(thing.item, thing.type);
        } else {
            const std::string model = Loot::ModelOf(thing.item, thing.type);
            made.GetBelow<Model>()->SetPath(model);
            made.Get<ModelCollider>()->SetPath(model);
            if (const Ref<BuiltBlock> block = made.Get<BuiltBlock>()) block->isNew = thing.isNew;
        }
    };
    Copy(TemplateOf(thing.type), at);
    SetObjectsIDs(*thing.place, id);
}

// --- Going

void SceneObjectInstantiater::DestroyInScene(int id) {
    _view->Call("DestroyOnOthers", Others(), {id});
    Remove(id);
}
// Who has left meanwhile can't be asked where he stood: then only what
// is there can go, which he had built or broken before the match.
void SceneObjectInstantiater::DestroyOnOthers(int id) {
    const Relay::Player sender = NetworkView::Sender();
    const Ref<Witness> his = Witness::Of(sender);
    if (!sender && !_things.contains(id)) return;
    if (sender && (!his || !CouldRemove(*his, id)))
        return Witness::Doubt(sender, "something is gone that he doesn't reach");
    Remove(id, his && !his->IsJustBack() ? std::optional(his->Place()) : std::nullopt);
}
// A blast breaks blocks; all else is taken, or broken by tools.
bool SceneObjectInstantiater::CouldRemove(const Witness& player, int id) const {
    const auto thing = _things.find(id);
    if (thing == _things.end()) return !player.IsDead();
    const Vector3& place = thing->second.pose.position;
    return thing->second.type == TYPEOBJECT::BUILD ? player.CouldBreak(place) : player.CouldTouch(place);
}
void SceneObjectInstantiater::Remove(int id, std::optional<Vector3> by) {
    constexpr size_t most = 50000;
    if (_gone.size() < most) _gone.insert_or_assign(id, _things.contains(id) ? std::nullopt : by);
    const auto thing = _things.find(id);
    if (thing == _things.end()) return;
    if (thing->second.place) thing->second.place->Destroy();
    _things.erase(thing);
}
