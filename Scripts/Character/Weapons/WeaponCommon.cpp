/*
 * Decides frame by frame whether a gun shoots and resolves its rounds as rays. FrameUpdate sends
 * this machine's character to HandleMine and others to HandleNotMine, both paced by the player's
 * trigger. An own shot runs through HandleShoot, ShootNow, Shoot, SingleShootRoutine and DoDamage
 * to SendRound, and derived weapons replace steps of that chain. ShootNow also tells the shot to
 * the PlayerStream, from which HandleNotMine takes shots one at a time to show them.
 */
#include "WeaponCommon.h"

#include "CommandKeys.h"
#include "ConfigurationValues.h"
#include "DamageGetter.h"
#include "PlayerManager_2.h"
#include "PlayerStream.h"
#include "ShotSound.h"
#include "Walls.h"
#include "WeaponData.h"

void WeaponCommon::Init(const Ref<PlayerManager_2>& player, const Ref<WeaponController>& controller) {
    Weapon::Init(player, controller);
    hitChanceAtBigDistance = ConfigurationValues::GetConfigFloat("HitChanceAtBigDistance");
}
void WeaponCommon::Armed(const Ref<SceneObject>& hand) {
    Weapon::Armed(hand);
    _reloadAsked = _shotAsked = false;
    if (!Player()->isMine()) Start(ForgetLateShots());
}
// Of the weapon before.
Routine WeaponCommon::ForgetLateShots() {
    constexpr float late = 0.15f;
    // Waits first, so that shots still under way when the weapon changed have arrived and are
    // dropped as well.
    co_await Seconds(late);
    Stream().ForgetShots();
}
PlayerStream& WeaponCommon::Stream() const { return *Player()->Object()->Get<PlayerStream>(); }

void WeaponCommon::Disarmed(const Ref<SceneObject>& container) {
    // A burst still running would go on shooting from a weapon that has been put away.
    _burst.Stop();
    Weapon::Disarmed(container);
}
void WeaponCommon::Reload() {
    // While the trigger rests the reload is only noted; HandleMine then calls this again each
    // frame until it can go through, which also clears the note.
    _reloadAsked = Player()->trigger.IsResting();
    if (_reloadAsked) Player()->isShoot = false;
    else Weapon::Reload();
}

void WeaponCommon::FrameUpdate() {
    if (!Player()) return;
    if (Player()->isMine()) HandleMine();
    else HandleNotMine();
}

bool WeaponCommon::IsPulled() const { return Player()->trigger.IsPulled(); }
void WeaponCommon::HandleMine() {
    if (!IsArmed || Player()->dead()) return;
    Trigger& trigger = Player()->trigger;
    const bool isPulled = IsPulled();
    if (_reloadAsked || CommandKeys::WentDown("Reload")) Reload();
    if (TakesRounds() && AmmoInClip() == 0 && AmmoAll() > 0) return Reload();
    if (IsEmpty() && isPulled) {
        StopShootAnimation();
        return WeaponData::CheckAutoChangeWeapon(Object()->Name());
    }
    if (trigger.MustWait()) {
        // Adds to the flag rather than setting it, so that letting go before the wait ends doesn't
        // lose the press.
        _shotAsked |= isPulled && !trigger.IsResting();  // he needn't press again once it has come up
        return;
    }
    // The request is used up here even if a reload or an empty weapon keeps it from becoming a
    // shot.
    const bool isAsked = std::exchange(_shotAsked, false);
    if ((isPulled || isAsked) && !IsReload() && !IsEmpty()) HandleShoot();
    else StopShootAnimation();
}

void WeaponCommon::HandleShoot() {
    Player()->isShoot = true;
    if (Controller()->NumberShots > 1) {
        // HandleShoot can come again while a burst is under way; a second routine would mix its
        // shots into the first.
        if (!_burst.IsRunning()) _burst = Start(MultiShootRoutine());
        return;
    }
    ShootNow();
}
void WeaponCommon::ShootNow() {
    Shoot();
    Stream().TellShot();
    // This wait paces single shots and bursts alike, as HandleMine and MultiShootRoutine both hold
    // back until it is over.
    Player()->trigger.WaitForNext(Controller()->FireRate);
}

void WeaponCommon::Shoot() {
    SetAmmoInClip(AmmoInClip() - 1);
    // A shot costs one round however many pellets it has: with 8 pellets a clip of 6 goes to 5,
    // and only the first of the 8 calls plays the animation.
    for (int i = 0; i < Controller()->Pellets; i++) SingleShootRoutine(i == 0);
}

Routine WeaponCommon::MultiShootRoutine() {
    for (int i = 0; i < Controller()->NumberShots; i++) {
        co_await Until([this] { return !Player()->trigger.MustWait(); });
        if (IsReload() || (TakesRounds() && AmmoInClip() == 0)) break;
        ShootNow();
    }
    Player()->isShoot = false;
}

void WeaponCommon::SingleShootRoutine(bool startAnimation) {
    constexpr float kick = 8;
    if (startAnimation) ShootAnimation();
    // The round is spent and the animation plays, but there is neither recoil nor damage.
    if (IsMuzzleInWall()) return;
    onRecoil(kick);
    DoDamage();
}

// Seen from outside, one could hold the weapon through a wall.
bool WeaponCommon::IsMuzzleInWall() {
    if (Player()->camera_mode != PlayerManager_2::ThirdPerson) return false;
    const Vector3 chest = Player()->Object()->Position() + Vector3::Up * 1.2f;
    const std::optional<Hit> wall = Walls::Between(chest, FirePoint()->Position());
    if (!wall) return false;
    HitGround(*wall);
    return true;
}

Ray WeaponCommon::GetRay() const {
    if (!Player()->isMine() || !Camera::Main()) return {FirePoint()->Position(), Player()->ViewDirection()};
    // Called anew for each pellet, so each one scatters by itself.
    return Sight(Random::InSphere() * Spread());
}

void WeaponCommon::DoDamage() { SendRound(Range()); }

void WeaponCommon::HandleNotMine() {
    if (Player()->trigger.MustWait()) return;
    if (!Stream().TakeShot()) {
        // Between two shots of a series isShoot still holds, and the animation goes on.
        if (!Player()->isShoot) StopShootAnimation();
        return;
    }
    ShootAnimation();
    Player()->trigger.WaitForNext(Controller()->FireRate);
    if (!Controller()->tracer.empty()) SendRound(Controller()->AttackDistance);
}

// One's own round may hurt somebody beyond its range, too. Those of
// others are only seen and heard: their own games say what they do.
void WeaponCommon::SendRound(float range) {
    const bool isMine = Player()->isMine();
    const float farthest = isMine ? range * 2 : range;
    const Ray ray = GetRay();
    const std::optional<Hit> hit = Meets(ray, farthest);
    // With a range of 50 an own ray goes to 100: a hit at 40 counts, one at 70 only if the draw
    // isn't above hitChanceAtBigDistance, and otherwise not even a trail is shown. For others
    // farthest equals range, so no draw is made.
    if (hit && hit->distance > range && Random::Share() > hitChanceAtBigDistance) return;
    SpawnTrail(hit ? hit->point : ray.At(farthest));
    if (!hit) return;
    if (isMine) {
        if (const Ref<DamageGetter> somebody = hit->object->Get<DamageGetter>()) return OnHit(somebody, *hit);
        HitGround(*hit);
    } else {
        if (hit->object->GetAbove<PlayerManager_2>()) return;
        ShowOnGround(*hit);
        if (const Ref<DamageGetter> thing = hit->object->Get<DamageGetter>()) thing->SeeHit();
    }
    ShotSound::GlanceOff(*hit);
}
