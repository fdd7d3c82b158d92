#include "PlayerStream.h"

#include "CameraController.h"
#include "ConfigurationValues.h"
#include "DamageEffectsController.h"
#include "Engine/Physics/Motor.h"
#include "Engine/Rooms/Gap.h"
#include "Engine/Rooms/Relay.h"
#include "PlayerHealth.h"
#include "PlayerManager_2.h"
#include "Weapon.h"

// --- How it travels: tenths in two bytes, shares from -1 to 1 in one
static int16_t Tenths(float value) {
    constexpr float most = 32000;
    return int16_t(Clamp(value * 10, -most, most));
}
static uint8_t Hundredths(float share) { return uint8_t(Clamp(share, -1.f, 1.f) * 100 + 100); }
static float FromTenths(int16_t value) { return float(value) / 10; }
static float FromHundredths(uint8_t value) { return (float(std::min<int>(value, 200)) - 100) / 100; }

void Write(PacketWriter& to, const PlayerState& state) {
    to << state.position << Tenths(state.yaw) << Hundredths(state.heading.x) << Hundredths(state.heading.y)
       << Tenths(state.pitch) << Tenths(state.speed) << state.effects << state.isShoot << state.isNoAmmo
       << state.isGrounded << state.isSafe << state.shots;
}
void Read(PacketReader& from, PlayerState& state) {
    from >> state.position;
    state.yaw = FromTenths(from.Take<int16_t>());
    state.heading.x = FromHundredths(from.Take<uint8_t>());
    state.heading.y = FromHundredths(from.Take<uint8_t>());
    state.pitch = FromTenths(from.Take<int16_t>());
    state.speed = FromTenths(from.Take<int16_t>());
    from >> state.effects >> state.isShoot >> state.isNoAmmo >> state.isGrounded >> state.isSafe >> state.shots;
}

static constexpr double shortestSilence = 1;  // seconds: a bad line loses some of what is told 15 times in each

void PlayerStream::OnCreated() {
    _told.position = Object()->Position();
    _heardAt = Time::Now();
}

// --- Told by the character's owner. The dead lie where they are.
void PlayerStream::WriteState(PacketWriter& to) {
    if (_player->dead()) return;
    const Vector3 velocity = _motor->Velocity(), level{velocity.x, 0, velocity.z}, way = level.Normalized();
    to << PlayerState{
        .position = Object()->Position(),
        .yaw = Object()->EulerAngles().y,
        .pitch = _look->currentViewRotation.x,
        .heading = {way.x, way.z},
        .speed = level.Length(),
        .effects = Object()->Get<DamageEffectsController>()->Working(),
        .isShoot = _player->isShoot,
        .isNoAmmo = _player->IsNoAmmo(),
        .isGrounded = _motor->IsGrounded(),
        .isSafe = Object()->Get<PlayerHealth>()->dontDamage,
        .shots = _shots,
    };
}

void PlayerStream::ReadState(PacketReader& from, double sentAt) {
    constexpr float shortest = 0.01f, longest = 0.5f;  // seconds
    constexpr float fastest = 40;                      // meters a second: who is faster was put there
    constexpr int most = 3;                            // after a gap in the line
    const float height = _told.position.y;
    const uint8_t shots = _told.shots;
    from >> _told;
    Hear();
    const bool wasDead = std::exchange(_wasDead, _player->dead());  // the shots before that are those of his last life
    // He may make a gesture by now, or build.
    const bool mayBeSeen = !wasDead && _player->HoldsWeapon() && _player->currWeapon->Shoots();
    if (_toldAt > 0) _due = mayBeSeen ? std::min(most, _due + uint8_t(_told.shots - shots)) : 0;
    _pause = Clamp(float(sentAt - _toldAt), shortest, longest);
    _rise = _toldAt > 0 ? (_told.position.y - height) / _pause : 0;
    if (std::abs(_rise) > fastest) _rise = 0;
    if (_toldAt <= 0) Object()->SetPosition(_told.position);  // he may have gone far before this player came
    _toldAt = sentAt;
    _before = _look->currentViewRotation;
    _passed = 0;
    _player->isShoot = (_told.isShoot || _due > 0) && !_player->dead();
    Object()->Get<DamageEffectsController>()->Show(_player->dead() ? "" : _told.effects);
    Object()->Get<PlayerHealth>()->Protect(_told.isSafe && !_player->dead());
}

// The dead say nothing, and haven't moved meanwhile. But whoever is heard of later than he
// could be back may have come back to life long before, in a gap.
void PlayerStream::Death(int, const std::string&, const Vector3&) {
    EndSilence();
    ForgetShots();
    _wasDead = true;
    _returnsAt = Time::Now() + PlayerHealth::FALL_DURATION + ConfigurationValues::GetConfigInt("RespawnTimeDefault_");
}
void PlayerStream::Hear() {
    if (!_player->dead()) EndSilence();
}
void PlayerStream::EndSilence() {
    const double now = Time::Now();
    const double silence = now - std::max(std::exchange(_heardAt, now), std::exchange(_returnsAt, 0));
    if (silence < shortestSilence) return;
    _silence = silence;
    _backAt = now;
}
double PlayerStream::Silence() const {
    constexpr double moment = 5;  // seconds, in which all arrives that was held back
    constexpr double longest = Gap::longest / 1000.;
    const double now = Time::Now();
    const double lasts = _player->dead() ? 0 : now - std::max(_heardAt, _returnsAt);
    const double before = now < _backAt + moment ? _silence : 0;
    return std::min(lasts < shortestSilence ? before : std::max(lasts, before), longest);
}

bool PlayerStream::TakeShot() {
    if (_due == 0 || _player->dead()) return false;
    _due--;
    return true;
}

void PlayerStream::CorrectPosition(const Vector3& position, const Vector3& eulerAngles) {
    if (_player->isMine()) return;
    Hear();
    _told.position = position;
    _told.speed = _rise = 0;
    Object()->SetPosition(position);
    _told.yaw = _before.y = eulerAngles.y;
}

// --- Shown on the other machines
void PlayerStream::OnAfterUpdates() {
    if (_player->isMine() || _player->dead()) return;
    // Whose network is gone would be seen to go on with it, or to burn, until he is given up.
    if (Time::Now() > _heardAt + shortestSilence) {
        _player->isShoot = false;
        Object()->Get<DamageEffectsController>()->Show("");
        Object()->Get<PlayerHealth>()->Protect(false);
    }
    Glide();
    Turn();
}

// After the place where he should be by now. The glide lags by 0.2 s, about as
// much as he is thought ahead, so that he doesn't run too far when he stops.
void PlayerStream::Glide() {
    constexpr float follows = 5;     // times a second
    constexpr float farthest = 30;   // meters: from there he jumps
    constexpr float longest = 0.3f;  // seconds without news
    const Vector3 velocity{_told.heading.x * _told.speed, _rise, _told.heading.y * _told.speed};
    const float ahead = Clamp(float(Relay::Clock() - _toldAt), 0.f, longest);
    const Vector3 here = Object()->Position(), there = _told.position + velocity * ahead;
    const Vector3 nearer = here + (there - here) * std::min(1.f, follows * Time::Delta());
    Object()->SetPosition(Vector3::Distance(here, there) > farthest ? there : nearer);
    _motor->SetVelocity(velocity);
}

void PlayerStream::Turn() {
    _passed += Time::Delta();
    const float share = Clamp01(_passed / _pause), way = std::remainder(_told.yaw - _before.y, 360.f);
    _look->SetRotation({Lerp(_before.x, _told.pitch, share), _before.y + way * share, 0});
    Object()->SetRotation(Quaternion::Euler(0, _look->currentViewRotation.y, 0));
}
