#include "WeaponGrenade.h"

#include "GunPerk.h"
#include "PlayerManager_2.h"
#include "Whizzbang.h"

void WeaponGrenade::Disarmed(const Ref<SceneObject>& container) {
    _throw.Stop();
    WeaponCommon::Disarmed(container);
}

Routine WeaponGrenade::StartThrow() {
    ShootAnimation();
    co_await Seconds(Controller()->TimeToSpawnWhizzbang);
    SetAmmoInClip(AmmoInClip() - 1);
    ThrowGrenade();
}

// At what stands in the middle of the screen. From a hand beside
// the eye the way there is another one than that of the view.
Vector3 WeaponGrenade::Aim(const Vector3& from) const {
    constexpr float far = 1000, perUnit = 0.01f;
    const Vector3 view = Player()->ViewDirection();
    if (!Camera::Main()) return view;
    const std::optional<Hit> hit = Meets(Sight(), far);
    if (!hit) return view;
    const Vector3 beside = Controller()->IsSniperScope ? Random::InSphere() * (Spread() * perUnit) : Vector3();
    const Vector3 way = (hit->point + beside - from).Normalized();
    return Vector3::Angle(way, view) > 60 ? view : way;  // it stands nearer than the muzzle reaches
}

void WeaponGrenade::ThrowGrenade() {
    constexpr float kick = 20;
    const Vector3 eyes = Player()->EyePosition(), hand = Hand(), reach = hand - eyes;
    // Who stands at a wall or close to somebody holds it through that.
    const Vector3 from = Meets({eyes, reach.Normalized()}, reach.Length()) ? eyes : hand;
    const Ref<Whizzbang> flies = Whizzbang::Make(*Controller(), from, Speed(Aim(from)));
    if (!flies) return;
    flies->damage = ModifiedDamage();
    if (Controller()->Blast > 0) flies->blastRadius = Controller()->Blast;
    flies->MyPerk = &MyPerk();
    ArmorPerk::TellOf(Perk::Type::Grenader);
    onRecoil(kick);
}
