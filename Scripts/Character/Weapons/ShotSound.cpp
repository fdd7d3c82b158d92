#include "ShotSound.h"

#include <map>
#include <random>

#include "Engine/Sound/PlayingSound.h"
#include "Engine/Time/RunState.h"
#include "Ground.h"
#include "MusicContainer.h"
#include "Utils.h"
#include "WeaponController.h"

// The die is its own: what is heard must not change what the game throws.
static std::minstd_rand dice;
static std::map<const WeaponController*, PlayingSound::Held> echoes;
BEGINS_ANEW(dice, echoes)

bool ShotSound::IsUnderRoof(const Vector3& place) {
    constexpr float highest = 12;
    static const LayerMask walls = LayerMask::None().With(Layers::Find("Default")).With(Layers::Find("Terrain"));
    return Physics::Ray(place, Vector3::Up, highest, walls).has_value();
}

// Each gun has one echo: that of a shot takes over from the one
// before, which fades. In a long burst they would drown all else.
static void Answer(const WeaponController& weapon, const Vector3& muzzle, bool underRoof) {
    const Sound* const echo = Sound::Find(underRoof ? "weapons/echo/hall" : "weapons/echo/field");
    if (!echo) return;
    if (const auto before = echoes.find(&weapon); before != echoes.end()) before->second->End();
    std::erase_if(echoes, [](const auto& one) { return one.second->IsOver(); });
    echoes[&weapon] = PlayingSound::Begin({.sound = echo, .volume = weapon.echo, .hasPlace = true, .place = muzzle});
}

// Who shoots far away is faint, but tells where others fight.
static void LeaveRoomFor(const Sound* shot, const Vector3& muzzle) {
    constexpr float far = 60;  // meters
    if (!shot || !shot->afar || !Camera::Main()) return;
    const float away = Vector3::Distance(muzzle, Camera::Main()->Object()->Position());
    if (away > far && away < shot->afar->far) MusicContainer::GiveWay();
}

void ShotSound::Play(const WeaponController& weapon, const Vector3& muzzle) {
    Sounds::PlayAt(weapon.ShootSound, muzzle);
    LeaveRoomFor(weapon.ShootSound, muzzle);
    if (!weapon.shell.empty()) {
        constexpr float falls = 0.5f;
        Sounds::PlayAt(Sound::Find("weapons/handling/action"), muzzle);
        Utils::DelayedCall(falls, [muzzle] { Sounds::PlayAt(Sound::Find("weapons/handling/case"), muzzle); });
    }
    if (weapon.echo > 0) Answer(weapon, muzzle, IsUnderRoof(muzzle));
}

void ShotSound::GlanceOff(const Hit& hit) {
    constexpr unsigned seldom = 5;
    const std::string material = Ground::MaterialOf(hit);
    const bool isHard = material == "stone" || material == "metal" || material == "plaster";
    if (isHard && dice() % seldom == 0) Sounds::PlayAt(Sound::Find("weapons/hit/ricochet"), hit.point);
}
void ShotSound::PassBy(const Vector3& muzzle, const Vector3& target) {
    constexpr float near = 30, far = 90;  // meters; from there on it is somebody else's fight
    if (!Camera::Main()) return;
    const Vector3 way = target - muzzle, ears = Camera::Main()->Object()->Position();
    MusicContainer::FeelDanger((far - Vector3::Distance(muzzle, ears)) / (far - near));
    const float share = Vector3::Dot(ears - muzzle, way) / Vector3::Dot(way, way);
    if (share > 0 && share < 1) Sounds::PlayAt(Sound::Find("weapons/hit/pass-by"), muzzle + way * share);
}
