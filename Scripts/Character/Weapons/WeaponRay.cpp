/*
 * Runs a beam in two stages: StartShoot sets _started and makes the trigger wait, and the first
 * shot after that sets _burns and lights the beam. While it burns, FrameUpdate moves its end each
 * frame. StopShootAnimation takes back both stages. For other players HandleNotMine goes through
 * the same stages by their isShoot, not by shots told.
 */
#include "WeaponRay.h"

#include "DamageGetter.h"
#include "GunPerk.h"
#include "PlayerManager_2.h"
#include "PlayerStream.h"

void WeaponRay::Reload() {
    StopShootAnimation();
    WeaponCommon::Reload();
}
void WeaponRay::FrameUpdate() {
    WeaponCommon::FrameUpdate();
    if (_burns) SpawnBeam();
}

void WeaponRay::StartShoot() {
    _started = true;
    Player()->trigger.WaitFor(startTakes);
    Sounds::PlayAt(Sound::Find("weapons/beam/start"), FirePoint()->Position());
}
void WeaponRay::HandleShoot() {
    if (!_started) {
        Player()->isShoot = true;
        return StartShoot();
    }
    Shoot();
    Player()->trigger.WaitForNext(Controller()->FireRate);
}
// Its own shots aren't counted. Those of the weapon before may be told late,
// such as after a gap in the network, and as nobody took them it would burn on.
void WeaponRay::HandleNotMine() {
    Stream().ForgetShots();
    if (!Player()->isShoot || Player()->dead()) return StopShootAnimation();
    if (!_started) return StartShoot();
    if (Player()->trigger.IsResting()) return;
    ShootAnimation();
    Player()->trigger.WaitFor(Controller()->FireRate);
}

void WeaponRay::ShootAnimation() {
    Player()->Kick(Controller()->Kick);
    // The kick comes with each shot, but the beam is lit only once.
    if (std::exchange(_burns, true)) return;
    if (!_beam) {
        _end = MakeStream("beam-hit");
        _beam = MakeStream(Controller()->flash);
        // The beam follows this object, so SpawnBeam only has to move the end effect.
        _beam->target = _end->Object();
    }
    _beam->Play();
    SpawnBeam();
}
void WeaponRay::StopShootAnimation() {
    WeaponCommon::StopShootAnimation();
    // Called again and again while nobody shoots; without this return the wait below would be
    // renewed each time.
    if (!std::exchange(_started, false)) return;
    Player()->trigger.WaitFor(stopTakes);
    // If he let go before the beam was lit, there is nothing to put out, and _beam may not exist
    // yet.
    if (!std::exchange(_burns, false)) return;
    _beam->Clear();
    _end->Stop();
    Sounds::PlayAt(Sound::Find("weapons/beam/end"), FirePoint()->Position());
}

void WeaponRay::SpawnBeam() {
    const Ray ray = GetRay();
    const std::optional<Hit> hit = Meets(ray, Controller()->AttackDistance);
    const Vector3 end = hit ? hit->point : ray.At(Controller()->AttackDistance);
    _end->Object()->SetPosition(end);
    if (hit) _end->Object()->SetRotation(Quaternion::FromTo(Vector3::Up, hit->normal));
    if (hit && !_end->IsPlaying()) _end->Play();
    if (!hit) _end->Stop();
}
void WeaponRay::DoDamage() {
    const std::optional<Hit> hit = Meets(GetRay(), Controller()->AttackDistance);
    if (!hit) return;
    if (const Ref<DamageGetter> somebody = hit->object->Get<DamageGetter>()) OnHit(somebody, *hit);
    else MyPerk().OnHitObstacle(*hit);
}
