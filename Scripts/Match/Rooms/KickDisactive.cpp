#include "KickDisactive.h"

#include "DisconnectAFKController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Rooms/Relay.h"
#include "PlayerManager_2.h"

Routine KickDisactive::Watch() {
    if (!Object()->Get<NetworkView>()->IsMine()) co_return;
    Vector3 place, look;
    for (float idle = 0;; co_await Seconds(1)) {
        const Vector3 lastPlace = std::exchange(place, Object()->Position());
        const Vector3 lastLook = std::exchange(look, Object()->Rotation() * Vector3::Forward);
        const Ref<PlayerManager_2> player = Object()->Get<PlayerManager_2>();
        const bool isStill = place == lastPlace && look == lastLook && !(player && player->dead());
        const bool isThere = std::exchange(_hasPressed, false);
        idle = isStill && !isThere && Relay::Room() && !DisconnectAFKController::MayWait() ? idle + 1 : 0;
        if (idle >= timeToKick) {
            idle = 0;
            Kick();
        }
    }
}
void KickDisactive::Kick() {
    if (DisconnectAFKController::IsWatched()) DisconnectAFKController::EndBattle(Localization::Text("rooms.idle"));
}
