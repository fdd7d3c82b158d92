/*
 * Spawns an object on the first run, places it under this one and keeps hold of it for the end.
 */
#include "InstantiateObjectInGame.h"

#include "Engine/Rooms/Relay.h"
#include "ModeController.h"
#include "TransformExtender.h"

void InstantiateObjectInGame::OnFirstRun() {
    // With NONE each client spawns for itself.
    if (conditionType == ConditionType::NONE || Relay::IsMaster()) SpawnObject();
}

void InstantiateObjectInGame::SpawnObject() {
    const Relay::Creation creation{Object()->Position(), Object()->Rotation()};
    const bool isForRoom = instantiateType == InstantiateType::NETWORK;
    // Only the room's copy is given a place here.
    _object = isForRoom ? Relay::CreateForRoom(objectToInstantiate.Path(), creation) : Copy(objectToInstantiate);
    if (!_object) return Log::Error("There is nothing to put at " + Object()->Name());
    TransformExtender::SetParentAndResetCoords(_object, Object());
    // Offline the copy stays a child, even with NO_PARENT.
    if (parentType == ParentType::NO_PARENT && ModeController::isOnline) _object->SetParent({});
}

void InstantiateObjectInGame::OnDestroyed() {
    if (destroyWithThis && _object) _object->Destroy();
}
