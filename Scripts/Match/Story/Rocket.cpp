/*
 * Steers a rocket to a point beside its target and bursts it there, or earlier on the boss
 * himself, after 6 seconds, or when the target is gone. Only one launched to hit looks for the
 * boss on its way and calls TurretAttack.
 */
#include "Rocket.h"

#include "Boss.h"

void Rocket::Launch(const Pose& muzzle, const Ref<SceneObject>& target, bool hits) {
    constexpr float onIt = 2.5f, pastIt = 24, lifted = -24;  // meters; degrees
    const Quaternion upward = muzzle.rotation * Quaternion::Euler(lifted, 0, 0);
    const Ref<Rocket> rocket = Copy("Story/Rocket", At(muzzle.position, upward))->Get<Rocket>();
    rocket->_target = target;
    rocket->_hits = hits;
    rocket->_aside = hits ? Random::InSphere() * onIt : (Random::InSphere() + Vector3::Up).Normalized() * pastIt;
}

// It comes round ever more quickly, so that it never circles.
void Rocket::OnFrame() {
    constexpr float longest = 6, inSight = 1.5f;
    static const LayerMask ships = Value("Bot").As<LayerMask>();
    const Vector3 place = Object()->Position(), way = _target ? _target->Position() + _aside - place : Vector3{};
    const float step = speed * Time::Delta();
    _flown += Time::Delta();
    // This also keeps a way of zero length from Quaternion::Look below.
    if (!_target || _flown > longest || way.Length() <= step) return Burst(place);
    const std::optional<Hit> hit = _hits ? Physics::Ray(place, Object()->Forward(), step, ships) : std::nullopt;
    if (hit && hit->object->GetAbove<Boss>()) return Burst(hit->point - Object()->Forward() * inSight);
    // The share grows with the square of the time flown: with a `turning` of 2.5 it is 0.75 a
    // second at the start and 10.75 after 2 seconds.
    const float share = Clamp01(turning * (0.3f + _flown * _flown) * Time::Delta());
    Object()->SetRotation(Quaternion::Slerp(Object()->Rotation(), Quaternion::Look(way), share));
    Object()->SetPosition(place + Object()->Forward() * step);
}

void Rocket::Burst(const Vector3& place) {
    Effects::Play("feast-burst", {place, {}});
    if (const Ref<Boss> boss = _hits && _target ? _target->GetAbove<Boss>() : nullptr) boss->TurretAttack(place);
    Object()->Destroy();
}
