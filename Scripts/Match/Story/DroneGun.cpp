#include "DroneGun.h"

#include "Ground.h"
#include "Life.h"
#include "TargetableObject.h"
#include "Walls.h"

Vector3 DroneGun::AimedAt() const {
    constexpr float chest = 1.2f;
    const Ref<TargetableObject> body = target->Get<TargetableObject>();
    return body ? body->Middle() : target->Position() + Vector3::Up * chest;
}
std::optional<Hit> DroneGun::Between() const {
    const std::optional<Hit> wall = Walls::Between(gunBarrel->Position(), AimedAt());
    return wall && !wall->object->IsBelow(*target->Root()) ? wall : std::nullopt;
}

void DroneGun::OnAfterUpdates() {
    constexpr float quick = 300;  // degrees a second
    const Quaternion wanted = target ? Quaternion::Look(AimedAt() - _joint->Position()) : Object()->Rotation();
    _joint->SetRotation(Quaternion::Toward(_joint->Rotation(), wanted, quick * Time::Delta()));
}

void DroneGun::Shoot() {
    if (!_shot.IsRunning()) _shot = Start(Shooting());
}
// Loud is what the player has to fear: what threatens others is much softer.
float DroneGun::Loudness() const {
    constexpr float ofOthers = 0.25f;  // 12 dB
    return target == Life::Mine().body ? 1 : ofOthers;
}
Routine DroneGun::Shooting() {
    Effects::PlayOn("drone-aim", gunBarrel);
    gunBarrel->GetOrAdd<AudioSource>()->PlayOnce(Sound::Find("story/drone/aim"), Loudness());
    co_await Seconds(_warns);
    if (target) Fire();
    // Or those of one wave would fire as one
    co_await Seconds(std::max(0.f, rapidDefault * Random::Between(0.9f, 1.1f) - _warns));
}

// What misses goes past him, but near, and strikes what is behind.
void DroneGun::Fire() {
    constexpr float wide = 1.1f, far = 40;
    const Vector3 muzzle = gunBarrel->Position();
    const bool isGood = Random::Share() <= shootingAccuracy;
    const std::optional<Hit> wall = Between();
    const Vector3 aside = isGood ? Vector3() : Random::InSphere().Normalized() * wide;
    const Vector3 way = (AimedAt() + aside - muzzle).Normalized();
    const std::optional<Hit> struck = isGood && !wall ? std::nullopt : Physics::Ray(muzzle, way, far, Walls::Layers());
    Sounds::PlayAt(Sound::Find("story/drone/shot"), muzzle, Loudness());
    Effects::PlayToward("drone-shot", {muzzle, Quaternion::Look(way)},
        struck       ? struck->point
            : isGood ? AimedAt()
                     : muzzle + way * far);
    if (struck)
        Effects::Play(
            "impact-" + Ground::MaterialOf(*struck), {struck->point, Quaternion::FromTo(Vector3::Up, struck->normal)});
    onShot(isGood && !wall);
}
