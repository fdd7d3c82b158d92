/*
 * Turns the view by a limited step in each call and holds or lets go of the trigger. Attack puts a
 * drifting miss on the true direction, hands the sum to Turn, and then judges by the view itself
 * whether to fire. The miss and the time when the aim began last from call to call, so Attack has
 * to be called in each frame of a fight.
 */
#include "Marksman.h"

#include <numbers>

#include "CameraController.h"
#include "PlayerManager_2.h"
#include "Weapon.h"

static constexpr float degrees = 180 / std::numbers::pi_v<float>;

float Marksman::Turn(const Vector3& toward) const {
    constexpr float quick = 12;  // shares of the way in a second
    CameraController& look = *CameraController::instance;
    const Vector3 now = look.currentViewRotation, wanted = Quaternion::Look(toward).EulerAngles();
    // The remainder takes the short way round: from 350 to 10 degrees it is 20, not -340.
    const Vector3 missing{std::remainder(wanted.x - now.x, 360.f), std::remainder(wanted.y - now.y, 360.f), 0};
    const float length = missing.Length(), step = std::min(haste, length * quick) * Time::Delta();
    if (length > 0) look.SetRotation(now + missing * std::min(1.f, step / length));
    return length;
}

float Marksman::Reach() const { return _me->currWeapon ? _me->currWeapon->Controller()->AttackDistance : 0; }

void Marksman::Fire(bool fires) const { _me->trigger.Hold(fires); }

void Marksman::Attack(const Vector3& place) {
    constexpr float lag = 0.2f, hand = 7;  // meters that he follows late; how fast his hand drifts
    constexpr float first = 2, pause = 2;  // how much worse he begins; seconds until he has lost it
    if (Time::Now() > _attacked + pause) _begun = Time::Now();
    _attacked = Time::Now();

    const Vector3 way = place - _me->EyePosition();
    const float away = std::max(way.Length(), 0.5f);
    if (Time::Now() > _aims) {
        const float calm = settling > 0 ? Clamp01(float(Time::Now() - _begun) / settling) : 1;
        // With error 1 and settling 1.5 he is off by 2 degrees at first, by 1.5 after 0.75 s and
        // by 1 from 1.5 s on.
        const float off = error * Lerp(first, 1, calm);
        // In a ball the mean is smaller.
        _nextMiss = Random::InSphere() * (std::hypot(off, lag / away * degrees) * 2.2f);
        _aims = Time::Now() + Random::Between(0.15f, 0.35f);
    }
    _miss = Vector3::Lerp(_miss, _nextMiss, Clamp01(hand * Time::Delta()));
    Turn(Quaternion::Euler(Quaternion::Look(way).EulerAngles() + Vector3{_miss.x, _miss.y, 0}) * Vector3::Forward);
    // Near foes look bigger, so he allows himself more: about 5.7 degrees at 5 m, and from about
    // 14 m on the least, 2.
    const float seemsRight = std::max(2.f, 0.5f / away * degrees);
    Fire(away < Reach() * 1.3f && Vector3::Angle(way, _me->ViewDirection()) < seemsRight);
}
