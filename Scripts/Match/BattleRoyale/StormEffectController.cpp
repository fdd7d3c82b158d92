/*
 * Switches all that belongs to standing in the storm on and off together. ActivateEffects acts
 * only on a change: it stops the running routine, places the hole, toggles the objects and the
 * day, then starts the flicker and perhaps the warning. StormController must have stored its
 * circles before, as the hole and the warning read them.
 */
#include "StormEffectController.h"

#include "DayNightController.h"
#include "Engine/Data/Localization.h"
#include "Events.h"
#include "Life.h"
#include "Messages.h"
#include "PlayerEyes.h"
#include "StormController.h"

static constexpr float stays = 4;  // seconds; the warning

void StormEffectController::OnCreated() {
    instance = this;
    Events::onMyPlayerDeath.Add({this, &StormEffectController::TakeBackWarning});
}

void StormEffectController::ActivateEffects(bool state) {
    if (std::exchange(_isOn, state) == state) return;
    // BlinkLight never ends by itself, so it is stopped here before the state changes.
    StopAll();
    if (state) PlaceHole();
    hole->SetActive(state);
    for (const Ref<SceneObject>& one : activateGO) one->SetActive(state);
    if (DayNightController::instance) DayNightController::instance->Object()->SetActive(!state);
    if (!state) return;
    Start(BlinkLight());
    Warn();
}

// In the sky behind the player, as seen from the safe circle.
void StormEffectController::PlaceHole() const {
    constexpr float away = 250, high = 200;
    const Vector3 player = PlayerEyes::followed->Position();
    const Vector2 out = Vector2{player.x, player.z} - StormController::instance->Circle().Middle();
    // Out from the circle's middle through the player: with the middle at 0, 0 and him at 300, 0,
    // 0 the hole hangs at 550, 200, 0 and faces back.
    const Vector3 way = Vector3{out.x, 0, out.y}.Normalized();
    hole->SetPosition(player + way * away + Vector3::Up * high);
    hole->SetRotation(Quaternion::Look(-way));
}

// The light drifts to another shade and jumps back, again and again.
Routine StormEffectController::BlinkLight() {
    constexpr float most = 0.08f, shortest = 0.1f, longest = 0.2f;
    while (true) {
        const float length = Random::Between(shortest, longest), change = Random::Between(-most, most);
        for (float share = 0; share < 1; share += Time::Delta() / length) {
            // All three channels shift alike, from the base color each time: with a change of
            // 0.08, a part of 0.4 is 0.44 halfway.
            const auto shade = [&](float part) { return part + change * share; };
            _air->SetAmbientColor({shade(ambientColor.r), shade(ambientColor.g), shade(ambientColor.b)});
            co_await EndOfFrame();
        }
    }
}

// In the end there is no circle to run for.
void StormEffectController::Warn() {
    constexpr float again = 20;  // seconds
    const bool isLost = StormController::instance->Next().radius <= 0;
    // Warned at second 50, who comes back at 60 reads nothing, at 70 he does. The start value of
    // -100 lets the first warning through.
    if (isLost || Life::Mine().isOver || Time::Now() < _warned + again) return;
    _warned = Time::Now();
    Messages::Show(Localization::Text("royale.inStorm"), stays);
}
void StormEffectController::TakeBackWarning() {
    // Later the place may hold another message, which must stay.
    if (Time::Now() < _warned + stays) Messages::Show("", 0);
}
