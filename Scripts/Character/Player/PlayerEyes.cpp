/*
 * Places the local player's camera after the other updates of a frame, and turns the head and
 * hands of characters to where they look. OnAfterUpdates drives it: Feel first turns the motor's
 * speed into walked distance and dip, from these comes the eye point, and then a guide, a carrier,
 * the eyes or the shoulder view decides the camera's place. Shakes are added only to the camera's
 * rotation, so View() stays steady for whoever asks it. Characters of others leave early and only
 * get Aim.
 */
#include "PlayerEyes.h"

#include <numbers>

#include "CameraController.h"
#include "Events.h"
#include "Fading.h"
#include "ObjectTrees.h"
#include "PlayerManager_2.h"
#include "PlayerSuit.h"
#include "Weapon.h"

static constexpr float eyeHeight = 1.62f;

void PlayerEyes::OnCreated() {
    // Nothing below is set up for a character of another player, so its _weaponPoint stays empty.
    if (!_player->isMine()) return _camera->Object()->SetActive(false);
    // So that the weapon is drawn with them.
    ObjectTrees::SetLayerRecursively(_arms->Object(), _arms->Object()->Layer());
    _weaponPoint = ObjectTrees::FindTransform(_arms->Object(), "Weapon_Point_Right");
    Zoom(1, 1);
    const auto feel = [this](float damage) {
        // Healing comes through the same event as negative damage and must not shake the picture.
        if (damage > 0) Shake(1);
    };
    Events::onMyPlayerDamaged.Add({this, feel});
}
Quaternion PlayerEyes::View() const { return _look->View(); }
void PlayerEyes::LookAlong(const Quaternion& rotation) { _look->SetRotation({0, rotation.EulerAngles().y, 0}); }
void PlayerEyes::Zoom(float fieldOfView, float aimCoef) {
    _camera->SetFieldOfView(FOV_NORMAL * fieldOfView);
    // The weapon's camera keeps the full 85 degrees, so the weapon doesn't grow when the world is
    // zoomed.
    _weaponCamera->SetFieldOfView(FOV_NORMAL);
    CameraController::aimCoef = aimCoef;
    _weaponCamera->SetEnabled(!CameraController::IsInTube());
}

void PlayerEyes::ShowArms(bool shown) const { PlayerSuit::ShowModels(_arms->Object(), _weaponPoint, shown); }

void PlayerEyes::FeelBlast(const Vector3& place) {
    constexpr float reach = 16, strongest = 2;
    // Falls off evenly with distance: 4 m away gives 0.75 and a shake of 1.5, 16 m or more gives
    // none.
    const float near = 1 - Vector3::Distance(place, _camera->Object()->Position()) / reach;
    if (near > 0) Shake(strongest * near);
}
void PlayerEyes::Shake(float strength) {
    constexpr int most = 2;  // degrees
    _shake = Vector3{0, float(Random::Between(-most, most)), float(Random::Between(-most, most))} * strength;
    // A new shake replaces the one that still runs; they don't add up.
    _shaken = 0;
}
// There and back.
Quaternion PlayerEyes::Shaken() {
    constexpr float length = 0.2f;
    if (_shaken >= 1) return {};
    _shaken = std::min(_shaken + Time::Delta() / length, 1.f);
    // Rises to the whole shake at half time and back to none: 0.25 of the time gives half of it,
    // 0.5 all, 1 nothing.
    return Quaternion::Euler(_shake * (1 - std::abs(2 * _shaken - 1)));
}

void PlayerEyes::Feel() {
    constexpr float comesUp = 8, lightest = 4.5f;  // times a second; meters a second, after half a meter
    const Vector3 velocity = _motor->Velocity();
    if (_motor->IsGrounded()) {
        _distance += Vector3{velocity.x, 0, velocity.z}.Length() * Time::Delta();
        // _fall still holds the speed of the last frame in the air, and is cleared right after, so
        // one landing dips once. At 8 m/s that is 0.06 + 2 * 0.012 = 0.084 m.
        if (_fall > lightest) _dip = std::min(0.06f + (_fall - 6) * 0.012f, 0.14f);
        _fall = 0;
    } else {
        const float fall = std::max(0.f, -velocity.y);
        _dip = std::min(_dip + std::max(0.f, _fall - fall) * 0.08f, 2.f);  // a parachute pulls him up
        _fall = fall;
    }
    // The limit of 1 keeps a frame longer than an eighth of a second from throwing the dip below
    // zero.
    _dip -= _dip * std::min(1.f, comesUp * Time::Delta());
}

void PlayerEyes::SeeFromAfar(float meters, const Ref<SceneObject>& carrier) {
    constexpr float narrow = 0.72f;  // or what is far below would look small
    _afar = meters;
    // Compared before _carrier is replaced, so repeated calls with the same carrier leave the zoom
    // alone.
    if (_carrier != carrier) Zoom(carrier ? narrow : 1, 1);
    // Goes on only when there was a carrier and now is none: the moment he leaves it.
    if (!std::exchange(_carrier, carrier) || carrier) return;
    _leaves = _camera->Object()->Position() - _figure->Position();
    _handedOver = 0;
    _shoulder.SetBack(meters);
}

void PlayerEyes::LookThrough(const Ref<SceneObject>& guide) {
    // Set before ShowBody, which asks IsGuided to choose between his arms and his body.
    _guide = guide;
    if (!guide) Zoom(1, 1);
    else if (_player->currWeapon) {
        _player->currWeapon->BreakOff();
        _player->PlayInHands("Idle");
    }
    _player->ShowBody();
}

// From afar, whoever looks down sees past himself to where he will land.
Vector3 PlayerEyes::OverShoulder(const Vector3& eyes) {
    if (_afar <= 0) return _shoulder.Follow(eyes, View(), {});
    constexpr float aside = 0.34f;  // of the way behind him
    // The y of the backward direction grows as he looks down: nothing up to 0.4, half at 0.65, all
    // from 0.9.
    const float looksDown = Clamp01((View() * -Vector3::Forward).y * 2 - 0.8f);
    return _shoulder.Follow(eyes, View(), {.side = aside * _afar * looksDown, .back = _afar, .overLowWalls = true});
}

void PlayerEyes::ClearView(float share) const { _player->Object()->GetOrAdd<Fading>()->Show(share); }

void PlayerEyes::Aim() const {
    const Ref<PlayerSuit>& suit = _player->playerSuit;
    if (_player->dead() || _player->emotionEnabled || _player->isFlying) return;
    suit->rotator_head->SetRotation(View());
    for (const Ref<SceneObject>& hand : {suit->rotator_hand_r, suit->rotator_hand_l}) hand->SetRotation(View());
}

void PlayerEyes::OnAfterUpdates() {
    if (!_player->playerSuit) return;
    if (!_player->isMine()) return Aim();
    Feel();
    const Quaternion view = View();
    // Only the turn to the side goes to the body; looking up or down must not tilt it.
    if (!_player->dead()) _player->Object()->SetRotation(Quaternion::Euler(0, _look->currentViewRotation.y, 0));
    const bool firstPerson = _player->camera_mode == PlayerManager_2::FirstPerson && !_player->dead();
    const Vector3 velocity = _motor->Velocity();
    const float pace = Vector3{velocity.x, 0, velocity.z}.Length();
    const float step = pace > 3.5f ? 1.5f : 1.05f, rise = pace > 3.5f ? 0.028f : 0.018f;
    // One wave for each step length walked, at full height from 2.5 m/s. _distance stands still in
    // the air, and so does the wave.
    const float bob = std::min(pace / 2.5f, 1.f) * rise * std::sin(_distance / step * 2 * std::numbers::pi_v<float>);
    const Vector3 eyes = _figure->Position() + Vector3::Up * (eyeHeight - _dip + (firstPerson ? bob : 0));
    if (_player->dead()) return ClearView(1);  // then FollowKiller leads the camera
    if (_guide) {
        _camera->Object()->SetPosition(_guide->Position());
        _camera->Object()->SetRotation(_guide->Rotation());
        ClearView(ShareSeenFrom(_guide->Position()));
        return Aim();
    }
    _camera->Object()->SetRotation(view * Shaken());
    const Vector3 behindCarrier = view * Vector3{0.42f, 0.1f, -1} * _afar;  // which doesn't hide what lies before him
    Vector3 place = _carrier ? _carrier->Position() + behindCarrier : firstPerson ? eyes : OverShoulder(eyes);
    if (_handedOver < 1) {
        constexpr float takes = 0.33f;
        _handedOver = std::min(_handedOver + Time::Delta() / takes, 1.f);
        // Blends offsets from the figure, not places in the world, so the glide keeps up with him
        // while he falls or runs.
        place = _figure->Position() + Vector3::Lerp(_leaves, place - _figure->Position(), _handedOver);
    }
    _camera->Object()->SetPosition(place);
    ClearView(firstPerson ? 1 : ShareSeenFrom(place));
    Aim();
}
float PlayerEyes::ShareSeenFrom(const Vector3& place) const {
    constexpr float gone = 0.6f, whole = 1.1f;  // meters from his eyes
    return Clamp01((Vector3::Distance(place, _figure->Position() + Vector3::Up * eyeHeight) - gone) / (whole - gone));
}
