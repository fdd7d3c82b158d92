/*
 * Keeps the loot, the boxes and the built blocks of a room alike in all its games. Whoever adds a
 * thing numbers it, enters it in _things and tells the others, who enter it under the same number.
 * An entry begins with an empty place, which OnFrame fills later from _toBuild; one's own built
 * blocks bring their object along and skip that queue. Removal goes by the number and is sent to
 * all, the sender included.
 */
#include "SceneObjectInstantiater.h"

#include "Engine/Rooms/NetworkView.h"
#include "Engine/Rooms/Relay.h"
#include "LootLook.h"
#include "PickupHolder.h"
#include "SectorObject.h"

// --- Numbers

// Those of each player begin with the number that he has in the room, so that two games never give the same one at the same time.
int SceneObjectInstantiater::GetGeneratedID() {
    int id;
    do {
        // The zeros keep the two parts apart: player 2 at count 17 and player 21 at count 7 would
        // both get 217, but get 2017 and 21007.
        const std::string count = std::to_string(_count++), zeros(size_t(std::max(0, 3 - int(count.size()))), '0');
        id = int(std::atoll((std::to_string(std::max(0, Relay::LocalPlayer()->ActorNumber())) + zeros + count).c_str()));
    } while (_things.contains(id));
    return id;
}
// The components hand this number back when they want to be removed, so it must be the key in
// _things.
void SceneObjectInstantiater::SetObjectsIDs(const SceneObject& root, int id) {
    for (const Ref<ISceneObject>& numbered : root.GetAllBelow<ISceneObject>()) numbered->SceneObjectId = id;
}

// --- Coming

void SceneObjectInstantiater::Tell(int idElement, int id) const {
    const Thing& thing = _things.at(id);
    _view->Call("CreateOnOthers", NetworkView::Target::Others, {thing.pose.position, thing.pose.rotation, idElement, id, int(thing.type), thing.resources});
}
int SceneObjectInstantiater::AddInSceneObjList(int idElement, const Vector3& position, const Quaternion& rotation, TYPEOBJECT type, const std::vector<int>& resources) {
    const int id = GetGeneratedID();
    CreateOnOthers(position, rotation, idElement, id, int(type), resources);
    // A thing that was refused here, for its place or its kind, is not announced either, though
    // its number is still returned.
    if (_things.contains(id)) Tell(idElement, id);
    return id;
}
void SceneObjectInstantiater::RegisterBuilt(int idElement, const Ref<SceneObject>& block) {
    const int id = GetGeneratedID();
    block->SetParent(Object());
    SetObjectsIDs(*block, id);
    // Tell reads the entry, so it has to be there first.
    _things[id] = {TYPEOBJECT::BUILD, Loot::KeyOf(idElement, TYPEOBJECT::BUILD), block->WorldPose(), {}, block};
    Tell(idElement, id);
}

// Other games may say anything.
void SceneObjectInstantiater::CreateOnOthers(const Vector3& position, const Quaternion& rotation, int idElement, int id, int type, const std::vector<int>& resources) {
    constexpr float farthest = 2000;  // meters; no map is as large
    // A number that is taken already is ignored, so a message that comes twice makes one thing.
    if (_things.contains(id) || position.Length() > farthest) return;
    Thing thing{TYPEOBJECT(type), Loot::KeyOf(idElement, TYPEOBJECT(type)), {position, rotation.Normalized()}, resources, {}};
    if (thing.item.empty()) return Log::Error("There is no thing " + std::to_string(idElement) + " of the kind " + std::to_string(type));
    thing.place = MakePlace(thing);
    _things[id] = thing;
    _toBuild.push_back(id);
}

// Small things are seen from less far than trees and walls.
Ref<SceneObject> SceneObjectInstantiater::MakePlace(const Thing& thing) {
    constexpr int small = 3, large = 8;  // sectors
    const Ref<SceneObject> place = SceneObject::Make(thing.item, Object());
    place->SetPosition(thing.pose.position), place->SetRotation(thing.pose.rotation);
    // This goes by the order of TYPEOBJECT: kinds before ARMOR are seen from 8 sectors, ARMOR and
    // those after it from 3. A new kind must stand on the right side.
    place->Add<SectorObject>()->distanceVision = thing.type < TYPEOBJECT::ARMOR ? large : small;
    return place;
}

// Many may come at once, such as the loot of a whole map: a few in each frame.
void SceneObjectInstantiater::OnFrame() {
    constexpr size_t most = 3;
    const size_t count = std::min(most, _toBuild.size());
    // Taken out of the queue before anything is built, so a change to the queue meanwhile doesn't
    // disturb the loop. Eight waiting things take three frames: 3, 3 and 2.
    const std::vector<int> now(_toBuild.begin(), _toBuild.begin() + long(count));
    _toBuild.erase(_toBuild.begin(), _toBuild.begin() + long(count));
    // A thing may be gone before its turn comes; its number is still in the queue then, but finds
    // no entry.
    for (const int id : now)
        if (const auto thing = _things.find(id); thing != _things.end() && thing->second.place) Build(thing->second, id);
}
void SceneObjectInstantiater::Build(const Thing& thing, int id) {
    const char* const path = thing.type == TYPEOBJECT::BUILD ? "Loot/Block" : thing.type == TYPEOBJECT::RESOURCE_CONTAINER ? "Loot/Box" : "Loot/Pickup";
    At at(thing.place);
    at.prepare = [&](SceneObject& made) {
        made.SetName(thing.item);
        if (const Ref<PickupHolder> holder = made.Get<PickupHolder>()) {
            holder->type = thing.type, holder->resource = thing.resources;
            made.Get<LootLook>()->Show(thing.item, thing.type);
        } else {
            made.GetBelow<Model>()->SetPath(Loot::ModelOf(thing.item, thing.type));
        }
    };
    Copy(path, at);
    // Numbered after the copy, since the components below the place don't exist earlier.
    SetObjectsIDs(*thing.place, id);
}

// --- Going

void SceneObjectInstantiater::DestroyInScene(int id) { _view->Call("DestroyOnOthers", NetworkView::Target::All, {id}); }
void SceneObjectInstantiater::DestroyOnOthers(int id) {
    const auto thing = _things.find(id);
    // Two games may remove the same thing at once; the second message ends here.
    if (thing == _things.end()) return;
    if (thing->second.place) thing->second.place->Destroy();
    _things.erase(thing);
}
