#include "Rocket.h"

#include "Boss.h"

void Rocket::Launch(const Pose& muzzle, const Ref<SceneObject>& target, bool hits) {
    constexpr float onIt = 2.5f, pastIt = 14;
    const Ref<Rocket> rocket = Copy("Story/Rocket", At(muzzle.position, muzzle.rotation))->Get<Rocket>();
    rocket->_target = target;
    rocket->_hits = hits;
    rocket->_aside = hits ? Random::InSphere() * onIt : (Random::InSphere() + Vector3::Up).Normalized() * pastIt;
}

// It comes round ever more quickly, so that it never circles.
void Rocket::OnFrame() {
    constexpr float longest = 6, sinks = 0.6f;
    _flown += Time::Delta();
    if (_flown > longest) return Burst();
    const Vector3 place = Object()->Position(), way = _target ? _target->Position() + _aside - place : Vector3{};
    const float step = speed * Time::Delta();
    if (_target && way.Length() <= step) {
        if (_hits) return Burst();
        _target = nullptr;
    }
    const Vector3 wanted = _target ? way.Normalized() : (Object()->Forward() - Vector3::Up * sinks).Normalized();
    Object()->SetRotation(Quaternion::Slerp(Object()->Rotation(), Quaternion::Look(wanted), Clamp01(turning * (0.3f + _flown * _flown) * Time::Delta())));
    Object()->SetPosition(place + Object()->Forward() * step);
}

void Rocket::Burst() {
    Effects::Play("explosion-small", {Object()->Position(), {}});
    if (const Ref<Boss> boss = _hits && _target ? _target->GetAbove<Boss>() : nullptr) boss->TurretAttack(Object()->Position());
    Object()->Destroy();
}
