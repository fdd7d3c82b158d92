/*
 * Chooses where a character begins: among the places of the mode and side, or else the general
 * ones, it takes one with enough room around it. IsTaken then tells whether another living player
 * has a prior claim to a place.
 */
#include "Respawn.h"

#include <algorithm>

#include "Engine/Rooms/Relay.h"
#include "Maps.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "PlayerManager_2.h"
#include "PlayerTeam.h"
#include "TargetableObject.h"

static std::string PlacesOfMode() {
    const ModeRules& rules = ModeController::Rules();
    return std::string(rules.begins) + (!rules.hasSides ? "" : PlayerTeam::Mine == 1 ? "_A" : "_B");
}
// Meters to the next one. More than enough is all the same.
static float RoomAt(const Pose& place) {
    // Capped, so places with 3 and 10 meters both count as 1.5, while 0.9 still beats 0.4.
    float room = 1.5f;
    for (const Ref<TargetableObject>& one : TargetableObject::All())
        room = std::min(room, Vector3::Distance(one->Object()->Position(), place.position));
    return room;
}

Pose Respawn::Find() {
    std::vector<Pose> places = Maps::PlacesHere(PlacesOfMode());
    if (places.empty()) places = Maps::PlacesHere("Spawn");  // the map has no sides
    if (places.empty()) {
        Log::Error("The map has no places to begin at");
        return {};
    }
    // The first of equal places wins below, so this order makes the choice random.
    Random::Shuffle(places);
    return *std::ranges::max_element(places, {}, RoomAt);
}

bool Respawn::IsTaken(const Vector3& place) {
    constexpr float inside = 0.8f;
    return std::ranges::any_of(TargetableObject::All(), [&](const Ref<TargetableObject>& one) {
        const Ref<PlayerManager_2> other = one->Object()->Get<PlayerManager_2>();
        // Only the lower number has the claim: of two players on one spot, just one finds it
        // taken.
        return other && !other->dead() && other->Owner()->ActorNumber() < Relay::LocalPlayer()->ActorNumber() &&
            Vector3::Distance(one->Object()->Position(), place) < inside;
    });
}
