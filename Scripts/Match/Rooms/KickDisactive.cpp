/*
 * Counts the seconds in which the player's own figure neither moves nor turns and nothing is
 * pressed, warns him, and at timeToKick ends the battle. OnFrame gathers what is pressed between
 * two passes of Watch, which takes it and clears it.
 */
#include "KickDisactive.h"

#include "DisconnectAFKController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Rooms/Relay.h"
#include "Messages.h"
#include "PlayerManager_2.h"

Routine KickDisactive::Watch() {
    if (!Object()->Get<NetworkView>()->IsMine()) co_return;
    constexpr float notice = 20;  // seconds
    // At least 1, because the count starts at 0 and has to step over this limit for a warning to
    // come.
    const float warns = std::max(1.f, timeToKick - notice);
    Vector3 place, look;
    for (float idle = 0;; co_await Seconds(1)) {
        const Vector3 lastPlace = std::exchange(place, Object()->Position());
        const Vector3 lastLook = std::exchange(look, Object()->Rotation() * Vector3::Forward);
        const Ref<PlayerManager_2> player = Object()->Get<PlayerManager_2>();
        const bool isStill = place == lastPlace && look == lastLook && !(player && player->dead());
        const bool isThere = std::exchange(_hasPressed, false);
        const float before = idle;
        idle = isStill && !isThere && Relay::Room() && !DisconnectAFKController::MayWait() ? idle + 1 : 0;
        // Acts only on a step over the limit: with 120 from 99 to 100, which announces 20 seconds,
        // or back to 0.
        if ((before < warns) != (idle < warns)) Warn(idle < warns ? 0 : timeToKick - idle);
        if (idle >= timeToKick) {
            // The loop goes on after Kick, and without this it would kick again each second.
            idle = 0;
            Kick();
        }
    }
}
void KickDisactive::Warn(float secondsLeft) {
    if (!DisconnectAFKController::IsWatched()) return;
    const int seconds = ToWhole(secondsLeft);
    Messages::Show(seconds ? Localization::Text("rooms.idle.soon", seconds) : "", secondsLeft);
}
void KickDisactive::Kick() {
    if (DisconnectAFKController::IsWatched()) DisconnectAFKController::EndBattle(Localization::Text("rooms.idle"));
}
