#include "Respawn.h"

#include <algorithm>

#include "GlobalVariables.h"
#include "Maps.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "TargetableObject.h"

static std::string PlacesOfMode() {
    const ModeRules& rules = ModeController::Rules();
    return std::string(rules.begins) + (!rules.hasSides ? "" : GlobalVariables::myTeam == 1 ? "_A" : "_B");
}
static bool SomebodyIsNear(const Vector3& place) {
    return std::ranges::any_of(TargetableObject::All(), [&](const auto& one) { return Vector3::Distance(one->Object()->Position(), place) < 1.5f; });
}

Pose Respawn::Find() {
    std::vector<Pose> places = Maps::PlacesHere(PlacesOfMode());
    if (places.empty()) places = Maps::PlacesHere("Spawn");  // the map has no sides
    if (places.empty()) {
        Log::Error("The map has no places to begin at");
        return {};
    }
    Random::Shuffle(places);
    const auto free = std::ranges::find_if_not(places, [](const Pose& place) { return SomebodyIsNear(place.position); });
    return free == places.end() ? places[0] : *free;
}
