/*
 * Turns a mark toward whoever hurt the player last and fades it out. A new hit replaces the enemy
 * and starts the time again.
 */
#include "ShowBloodyAngle.h"

#include <numbers>

#include "Life.h"
#include "PlayerHealth.h"

void ShowBloodyAngle::OnCreated() {
    PlayerHealth::onHurt.Add({this, &ShowBloodyAngle::StartBlood});
    mySprite->SetAlpha(0);
}

// The player is dead: what hit him is over with the next life.
void ShowBloodyAngle::OnDeactivated() {
    _shown = 0;
    mySprite->SetAlpha(0);
}

void ShowBloodyAngle::StartBlood(const Ref<SceneObject>& enemy) {
    constexpr float stays = 1;
    const Ref<SceneObject>& me = Life::Mine().body;
    if (!enemy || !me || enemy == me) return;
    killer = enemy;
    _shown = stays;
}

void ShowBloodyAngle::OnAfterUpdates() {
    constexpr float fades = 0.6f;  // at the end
    const Ref<SceneObject>& me = Life::Mine().body;
    if (_shown <= 0 || !me) return;
    // Kept so that the mark still points to his last place once he is gone.
    if (killer) _from = killer->Position();
    const Vector3 there = me->ToLocal(_from);
    // An enemy ahead gives 0, one to the right -90 degrees.
    Object()->SetLocalEulerAngles({0, 0, -std::atan2(there.x, there.z) * 180 / std::numbers::pi_v<float>});
    // Full for the first 0.4 seconds, then fading: 0.3 left gives 0.5.
    mySprite->SetAlpha(Clamp01(_shown / fades));
    _shown -= Time::Delta();
    if (_shown <= 0) mySprite->SetAlpha(0);
}
