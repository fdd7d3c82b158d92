/*
 * Holds the relay back while the room's map is being built, and collects each element with its
 * number as it is loaded. Once the map stands, Begin adds what a battle needs, makes the elements
 * known under those numbers and lets the relay go on. Without a map of a room nothing of this
 * happens.
 */
#include "NetworkBuilderController.h"

#include "BuildElementsController.h"
#include "BuildInGameDamage.h"
#include "BuilderController.h"
#include "BuiltMap.h"
#include "Engine/Events/AlwaysHears.h"
#include "Engine/Rooms/Relay.h"
#include "PlayersMap.h"

void NetworkBuilderController::OnCreated() {
    if (!BuilderController::OfRoom) return;
    Relay::WaitForMap(true);
    BuilderController::onElementLoaded.Add(
        {this, [this](int number, const Ref<SceneObject>& element) { _elements.emplace_back(number, element); }});
    BuilderController::onMapLoaded.Add({this, &NetworkBuilderController::Begin});
}
// Also lifts the wait when the scene goes before Begin has run.
void NetworkBuilderController::OnDestroyed() { Relay::WaitForMap(false); }

void NetworkBuilderController::Begin() {
    BuiltMap::Bring(*BuilderController::OfRoom);
    // Their signs are for builders.
    if (const Ref<BuildElementsController>& elements = BuildElementsController::instance)
        elements->parentPoints->SetActive(false);
    Copy("MapCraft/Battle");
    // The list is emptied as it is read, so a second call wouldn't register the same elements
    // again. Those that have been destroyed meanwhile are skipped.
    for (const auto& [number, element] : std::exchange(_elements, {})) {
        if (!element) continue;
        element->Add<BuildInGameDamage>();
        const int kind = Marrow::Legacy::MapCraft::ProductPosition::NumberOf(element->Name());
        SceneObjectInstantiater::Instance->RegisterObj(kind, element, number);
    }
    Relay::WaitForMap(false);
}

// Whoever builds next sees his own map.
static const AlwaysHears forgets(&Scenes::onLoaded, [](const std::string&, Loading loading) {
    // Scenes that are loaded in addition leave the map alone, and so does the scene in which it is
    // played.
    if (loading == Loading::Single && Scenes::Active().Name() != PlayersMap::Name) BuilderController::OfRoom.reset();
});
