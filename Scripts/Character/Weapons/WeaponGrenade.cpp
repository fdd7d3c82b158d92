#include "WeaponGrenade.h"

#include "GunPerk.h"
#include "PlayerManager_2.h"
#include "SightController.h"
#include "WeaponData.h"
#include "Whizzbang.h"

void WeaponGrenade::Disarmed(const Ref<SceneObject>& container) {
    _throw.Stop();
    WeaponCommon::Disarmed(container);
}

void WeaponGrenade::FrameUpdate() {
    WeaponCommon::FrameUpdate();
    if (!IsThrown() || !Player()->isMine()) return;
    Object()->Child("Model")->SetActive(AmmoInClip() != 0);
    if (IsArmed && IsEmpty() && !Player()->trigger.IsResting()) WeaponData::CheckAutoChangeWeapon(Object()->Name());
}

Routine WeaponGrenade::StartThrow() {
    if (IsThrown()) Player()->trigger.Spend();  // the weapon that comes back after it wants a press of its own
    ShootAnimation();
    co_await Seconds(Controller()->TimeToSpawnWhizzbang);
    SetAmmoInClip(AmmoInClip() - 1);
    ThrowGrenade();
}

// At what stands in the middle of the screen. From a hand beside the eye the way there is another one than that of the view.
Vector3 WeaponGrenade::Aim(const Vector3& from) const {
    constexpr float far = 1000, perUnit = 0.01f;
    const Vector3 view = Player()->ViewDirection();
    if (!Camera::Main()) return view;
    const std::optional<Hit> hit = Meets(Sight(), far);
    if (!hit) return view;
    const float spread = IsScopeEnabled() ? Controller()->SpreadFactorInScope : Controller()->SpreadFactor;
    const Vector3 target = hit->point + (Controller()->IsSniperScope ? Random::InSphere() * (spread * perUnit) : Vector3());
    const Vector3 way = (target - from).Normalized();
    return Vector3::Angle(way, view) > 60 ? view : way;  // it stands nearer than the muzzle reaches
}

void WeaponGrenade::ThrowGrenade() {
    constexpr float kick = 20;
    const bool thrown = IsThrown();
    const Vector3 eyes = Player()->EyePosition(), hand = thrown ? eyes + Player()->ViewDirection() * 0.4f : FirePoint()->Position();
    const Vector3 reach = hand - eyes;
    const Vector3 from = Meets({eyes, reach.Normalized()}, reach.Length()) ? eyes : hand;  // who stands at a wall or close to somebody holds it through that
    const Vector3 velocity = (Aim(from) + Vector3::Up * (thrown ? 0.3f : 0)) * (Controller()->ThrowPower * (thrown ? 3 : 5));
    const Ref<Whizzbang> flies = Whizzbang::Make(*Controller(), from, velocity);
    if (!flies) return;
    flies->damage = ModifiedDamage();
    if (Controller()->Blast > 0) flies->blastRadius = Controller()->Blast;
    if (!thrown) flies->MyPerk = &MyPerk();
    ArmorPerk::TellOf(Perk::Type::Grenader);
    if (SightController::instance) SightController::instance->OnShoot(kick);
}
