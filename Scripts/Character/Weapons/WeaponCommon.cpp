#include "WeaponCommon.h"

#include "CommandKeys.h"
#include "ConfigurationValues.h"
#include "DamageGetter.h"
#include "Engine/Program/Window.h"
#include "GlobalVariables.h"
#include "GunType.h"
#include "PlayerManager_2.h"
#include "ShotSound.h"
#include "SightController.h"
#include "Walls.h"
#include "WeaponData.h"

static bool IsTriggerHeld() { return GlobalVariables::isFire || GlobalVariables::isFireAuto; }

void WeaponCommon::Init(const Ref<PlayerManager_2>& player, const Ref<WeaponController>& controller) {
    Weapon::Init(player, controller);
    hitChanceAtBigDistance = ConfigurationValues::GetConfigFloat("HitChanceAtBigDistance");
}
void WeaponCommon::Armed(const Ref<SceneObject>& hand) {
    Weapon::Armed(hand);
    rapid = -1;
    _reloadAsked = _shotAsked = false;
}
void WeaponCommon::Disarmed(const Ref<SceneObject>& container) {
    _burst.Stop();
    Weapon::Disarmed(container);
}
void WeaponCommon::Reload() {
    _reloadAsked = rapid > 0;
    if (_reloadAsked) Player()->isShoot = false;
    else Weapon::Reload();
}

void WeaponCommon::FrameUpdate() {
    if (rapid > 0) rapid -= Time::Delta();
    if (!Player()) return;
    if (Player()->isMine()) HandleMine();
    else HandleNotMine();
}

void WeaponCommon::HandleMine() {
    if (!IsArmed || Player()->dead) return;
    if (_reloadAsked || CommandKeys::WentDown("Reload")) Reload();
    if (TakesRounds() && AmmoInClip() == 0 && AmmoAll() > 0) return Reload();
    if (IsEmpty() && IsTriggerHeld()) {
        StopShootAnimation();
        return WeaponData::CheckAutoChangeWeapon(Object()->Name());
    }
    if (rapid > 0) return;
    const bool isAsked = std::exchange(_shotAsked, false);
    if ((IsTriggerHeld() || isAsked) && !IsReload()) HandleShoot();
    else StopShootAnimation();
}

// The part of the frame that was too much counts, or quick weapons would be the slower the fewer frames there are.
void WeaponCommon::WaitForNext() { rapid = std::max(rapid, -Time::Delta()) + Controller()->FireRate; }

void WeaponCommon::HandleShoot() {
    Player()->isShoot = true;
    if (Controller()->NumberShots > 1) {
        if (!_burst.IsRunning()) _burst = Start(MultiShootRoutine());
        return;
    }
    Shoot();
    WaitForNext();
}

void WeaponCommon::Shoot() {
    constexpr int pellets = 8;
    SetAmmoInClip(AmmoInClip() - 1);
    const float its = IsScopeEnabled() ? Controller()->SpreadFactorInScope : Controller()->SpreadFactor;
    currentSpread = SightController::instance ? SightController::instance->gunSpread : its;
    SingleShootRoutine(true);
    if (Controller()->CurrentGunType == GunType::Shotgun)
        for (int i = 1; i < pellets; i++) SingleShootRoutine(false);
}

Routine WeaponCommon::MultiShootRoutine() {
    for (int i = 0; i < Controller()->NumberShots; i++) {
        co_await Until([this] { return rapid <= 0; });
        if (IsReload() || (TakesRounds() && AmmoInClip() == 0)) break;
        Shoot();
        WaitForNext();
    }
    Player()->isShoot = false;
}

void WeaponCommon::SingleShootRoutine(bool startAnimation) {
    constexpr float kick = 8;
    if (startAnimation) ShootAnimation();
    if (IsMuzzleInWall()) return;
    if (SightController::instance) SightController::instance->OnShoot(kick);
    DoDamage();
}

// Seen from outside, one could hold the weapon through a wall.
bool WeaponCommon::IsMuzzleInWall() {
    if (Player()->camera_mode != PlayerManager_2::ThirdPerson) return false;
    const std::optional<Hit> wall = Walls::Between(Player()->Object()->Position() + Vector3::Up * 1.2f, FirePoint()->Position());
    if (!wall) return false;
    HitGround(*wall);
    return true;
}

Ray WeaponCommon::GetRay() const {
    constexpr float drawnFor = 720;  // units of height
    const Vector3 aside = Random::InSphere() * (currentSpread * float(Window::Height()) / drawnFor);
    return Camera::Main()->ScreenRay({float(Window::Width()) / 2 + aside.x, float(Window::Height()) / 2 + aside.y});
}

void WeaponCommon::DoDamage() {
    if (Camera::Main()) SendRound(GetRay(), Controller()->AttackDistance * (IsScopeEnabled() ? 1.5f : 1));
}

void WeaponCommon::HandleNotMine() {
    constexpr float slow = 0.3f, late = 0.1f;  // the end of a single shot is heard late, and would be a second one
    if (!Player()->isShoot) return StopShootAnimation();
    if (rapid > 0) return;
    ShootAnimation();
    rapid = Controller()->FireRate + (Controller()->FireRate > slow ? late : 0);
    if (!Controller()->tracer.empty()) SendRound({FirePoint()->Position(), Player()->ViewDirection()}, Controller()->AttackDistance);
}

// One's own round may hurt somebody beyond its range, too. Those of others are only seen and heard: their own games say what they do.
void WeaponCommon::SendRound(const Ray& ray, float range) {
    const bool isMine = Player()->isMine();
    const float farthest = isMine ? range * 2 : range;
    const std::optional<Hit> hit = Physics::Ray(ray.origin, ray.direction, farthest, isMine ? LayersOfOthers() : LayersToHit());
    if (hit && isMine && !Counts(*hit, range)) return;
    SpawnTrail(hit ? hit->point : ray.At(farthest));
    if (!hit) return;
    if (isMine) {
        if (const Ref<DamageGetter> somebody = hit->object->Get<DamageGetter>()) return Hurt(somebody, *hit);
        HitGround(*hit);
    } else {
        if (hit->object->GetAbove<PlayerManager_2>()) return;
        ShowOnGround(*hit);
    }
    ShotSound::GlanceOff(*hit);
}
bool WeaponCommon::Counts(const Hit& hit, float range) const {
    if (hit.distance > range && Random::Share() > hitChanceAtBigDistance) return false;
    const Vector3 toward = hit.point - Player()->Object()->Position();  // seen from outside, something may stand between the camera and him
    return Player()->camera_mode != PlayerManager_2::ThirdPerson || Vector3::Angle(Player()->Object()->Forward(), toward) <= 90;
}
