#include "SceneObjectPlacer.h"

#include "Engine/Rooms/Relay.h"
#include "Maps.h"
#include "ModeController.h"
#include "Pickups.h"

std::vector<std::string> SceneObjectPlacer::Kinds() {
    if (ModeController::isOnline || ModeController::isDeathMatch) return {"ammo"};
    return {"ammo", "health", "armor"};
}

std::string SceneObjectPlacer::ChoosePickups(const std::string& exception, const Pickups* apart) {
    std::vector<std::string> kinds = Kinds();
    if (kinds.size() > 1) std::erase(kinds, exception);
    const std::vector<Ref<Pickups>> all = Scenes::FindAll<Pickups>();
    const auto count = [&](const std::string& kind) {
        const auto counts = [&](const Ref<Pickups>& one) { return one.Get() != apart && one->Kind() == kind; };
        return std::ranges::count_if(all, counts);
    };
    return *std::ranges::min_element(kinds, {}, count);
}

// On a player's map, what lies there already comes a frame after the battle.
// This player may have become the master while that was loading.
Routine SceneObjectPlacer::Begin() {
    co_await NextFrame();
    Init();
}
void SceneObjectPlacer::Init() {
    if (!Relay::IsMaster() || Scenes::FindFirst<Pickups>()) return;
    std::vector<Pose> places = Maps::PlacesHere("Pickup");
    Random::Shuffle(places);
    for (const Pose& place : places) Relay::CreateForRoom("Pickups/Pickups", {place.position, {}, {ChoosePickups("")}});
}
