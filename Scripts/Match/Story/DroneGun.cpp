/*
 * Turns the barrel toward the target and fires single shots at it. Shoot starts a routine that
 * warns, waits, fires and pauses; while it runs, further calls do nothing, so it may be called
 * every frame. Fire rolls whether the shot is good, looks for a wall between, plays what is seen
 * and heard, and hands the outcome to onShot.
 */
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
    // Parts of the target's own hierarchy are no cover, or a target with solid parts would shield
    // itself. This needs a target, which Sees and Shooting check first.
    return wall && !wall->object->IsBelow(*target->Root()) ? wall : std::nullopt;
}

void DroneGun::OnAfterUpdates() {
    constexpr float quick = 300;  // degrees a second
    // Without a target it swings back to where the drone itself looks.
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
    // The target may have gone during the warning; then the shot is dropped, but the pause still
    // follows.
    if (target) Fire();
    const float pause = rapidDefault * Random::Between(0.9f, 1.1f);  // or those of one wave would fire as one
    // The warning is part of the interval: with 2 s between shots and 0.5 s of warning, 1.3 to 1.7
    // s remain.
    co_await Seconds(std::max(0.f, pause - _warns));
}

// What misses goes past him, but near, and strikes what is behind.
void DroneGun::Fire() {
    constexpr float wide = 1.1f, far = 40;
    const Vector3 muzzle = gunBarrel->Position();
    const bool isGood = Random::Share() <= shootingAccuracy;
    const std::optional<Hit> wall = Between();
    const Vector3 aside = isGood ? Vector3() : Random::InSphere().Normalized() * wide;
    const Vector3 way = (AimedAt() + aside - muzzle).Normalized();
    // A good shot with a free way needs no ray and ends at the target. A blocked or missed one
    // looks for the surface it strikes, up to 40 m off.
    const std::optional<Hit> struck = isGood && !wall ? std::nullopt : Physics::Ray(muzzle, way, far, Walls::Layers());
    Sounds::PlayAt(Sound::Find("story/drone/shot"), muzzle, Loudness());
    Vector3 end = isGood ? AimedAt() : muzzle + way * far;
    if (struck) end = struck->point;
    Effects::PlayToward("drone-shot", {muzzle, Quaternion::Look(way)}, end);
    if (struck) {
        const Quaternion out = Quaternion::FromTo(Vector3::Up, struck->normal);
        Effects::Play("impact-" + Ground::MaterialOf(*struck), {struck->point, out});
    }
    onShot(isGood && !wall);
}
