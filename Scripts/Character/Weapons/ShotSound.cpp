#include "ShotSound.h"

#include "Utils.h"
#include "WeaponController.h"

bool ShotSound::IsUnderRoof(const Vector3& place) {
    constexpr float highest = 12;
    static const LayerMask walls = LayerMask::None().With(Layers::Find("Default")).With(Layers::Find("Terrain"));
    return Physics::Ray(place, Vector3::Up, highest, walls).has_value();
}

void ShotSound::Play(const WeaponController& weapon, const Vector3& muzzle) {
    Sounds::PlayAt(weapon.ShootSound, muzzle);
    if (!weapon.shell.empty()) {
        constexpr float falls = 0.5f;
        Sounds::PlayAt(Sound::Find("weapons/handling/action"), muzzle);
        Utils::DelayedCall(falls, [muzzle] { Sounds::PlayAt(Sound::Find("weapons/handling/case"), muzzle); });
    }
    if (weapon.echo > 0) Sounds::PlayAt(Sound::Find(IsUnderRoof(muzzle) ? "weapons/echo/hall" : "weapons/echo/field"), muzzle, weapon.echo);
}

void ShotSound::PassBy(const Vector3& muzzle, const Vector3& target) {
    if (!Camera::Main()) return;
    const Vector3 way = target - muzzle;
    const float share = Vector3::Dot(Camera::Main()->Object()->Position() - muzzle, way) / Vector3::Dot(way, way);
    if (share > 0 && share < 1) Sounds::PlayAt(Sound::Find("weapons/hit/pass-by"), muzzle + way * share);
}
