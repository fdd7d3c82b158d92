/*
 * Shows a player's fall and puts his character back in order afterwards. Begin creates the shared
 * object with the names of his flier and trail as its data; OnFirstRun reads them, finds the
 * player who owns the object and hangs it on him. Open then switches between free fall and
 * parachute through Show, while OnFrame leans the body into turns. End destroys the object, and
 * OnDestroyed undoes the pose and the flying state.
 */
#include "FallingPlayer.h"

#include "BattleRoyaleEquipData.h"
#include "BattleRoyaleScene.h"
#include "Engine/Data/GameData.h"
#include "Engine/Rooms/Relay.h"
#include "Ground.h"
#include "Life.h"
#include "Parashute.h"
#include "PlayerManager_2.h"
#include "PlayerSuit.h"
#include "StormFollowEffects.h"
#include "TrailPlayer.h"

Ref<FallingPlayer> FallingPlayer::Begin() {
    using Equip = BattleRoyaleEquipData;
    const Vector3 place = Life::Mine().body->Position();
    const std::string flier = Equip::GetNameById(Equip::CurFlierID()), trail = Equip::GetNameById(Equip::CurTrailID());
    return Relay::Create("BattleRoyale/FallingPlayer", {place, {}, {flier, trail}})->Get<FallingPlayer>();
}

// What others say they fall with is only looked up in the tables; what these don't have isn't shown.
void FallingPlayer::OnFirstRun() {
    const Ref<NetworkView> view = Object()->Get<NetworkView>();
    const auto chosen = [&](size_t i) { return i < view->data.size() ? view->data[i].Text() : ""; };
    _flier = chosen(0);
    _trailId = chosen(1);
    for (const Ref<PlayerManager_2>& player : Scenes::FindAll<PlayerManager_2>())
        if (player->Owner() && player->Owner() == view->Owner()) _player = player;
    if (!_player || _player->dead()) return;
    Object()->SetParent(_player->Object(), Keep::Nothing);
    // The turn is measured from his present heading, or the first frame would take the whole angle
    // for a turn.
    _yaw = _player->Object()->EulerAngles().y;
    _player->SetFlying(true);
    Show();
}

void FallingPlayer::Open(bool open) {
    const Ref<NetworkView> view = Object()->Get<NetworkView>();
    if (view->IsMine()) view->Call("Open", NetworkView::Target::Lasting, {open});
    // Repeating a state changes nothing. Without a player only the state is kept, and the Show in
    // OnFirstRun goes by it.
    if (std::exchange(_isOpen, open) != open && _player) Show();
}
void FallingPlayer::Show() {
    const Ref<SceneObject> body = _player->playerSuit->Object();
    Clear();
    if (_isOpen) {
        _parashute = Parashute::InstantiateOffline(_flier, body);
        if (_parashute) _parashute->Open();
    } else {
        _trail = TrailPlayer::SpawnTrails(_trailId, body, _player->isMine());
        if (_player->isMine()) {
            _wind = Copy("Effects/fall-wind");
            _wind->Add<StormFollowEffects>();
        }
    }
    // Without a parachute, be it unopened or unknown to the tables, he keeps the free-fall clip.
    _player->playerSuit->animator->CrossFade(_parashute ? GameData::Text(_flier, "clip") : "free-fall", 0.2f);
}
void FallingPlayer::Clear() {
    // The parachute flies off and destroys itself; trail and wind go at once.
    if (_parashute) _parashute->LetGo();
    if (_trail) _trail->Destroy();
    if (_wind) _wind->Destroy();
    _parashute = nullptr;
    _trail = nullptr;
    _wind = nullptr;
}

// Into the curve, about the shoulders.
void FallingPlayer::OnFrame() {
    constexpr float most = 32;          // degrees
    constexpr float perDegree = 0.35f;  // that he leans for each degree a second of the turn
    constexpr float follows = 3.5f;     // times a second
    if (!_player || _player->dead() || Time::Delta() <= 0) return;
    const float yaw = _player->Object()->EulerAngles().y;
    // The remainder takes the short way round: from 350 to 10 degrees is a turn of 20, not -340.
    // At 60 degrees a second he leans towards 21 degrees the other way, and from about 91 on the
    // limit of 32 holds.
    const float turn = std::remainder(yaw - std::exchange(_yaw, yaw), 360.f) / Time::Delta();
    // The share stops at 1, so that a frame longer than about 0.29 seconds doesn't carry the lean
    // past its goal.
    _lean += (Clamp(-turn * perDegree, -most, most) - _lean) * std::min(1.f, follows * Time::Delta());
    const Vector3 shoulders = Vector3::Up * 1.4f;
    const Quaternion leans = Quaternion::Euler(0, 0, _lean);
    // Shifted so that the point 1.4 meters up stays in place while the feet swing out.
    _player->playerSuit->Object()->SetLocalPose({shoulders - leans * shoulders, leans});
}

void FallingPlayer::End() { Relay::Destroy(Object()); }
void FallingPlayer::OnDestroyed() {
    // Only an end during play puts the character back, and only while he himself stays.
    if (Destruction::Cause() != DestructionCause::Play || !_player || _player->Object()->IsLeaving()) return;
    Clear();
    _player->playerSuit->Object()->SetLocalPose({});
    _player->SetFlying(false);
    const Vector3 feet = _player->Object()->Position();
    // Measured from a meter above the feet, so they are less than 2 meters from the ground.
    const bool hasLanded = !_player->dead() && BattleRoyaleScene::HeightAboveGround(feet + Vector3::Up) < 3;
    if (hasLanded && Ground::Below(feet) != "water") Effects::Play("land", {feet});  // water splashes by itself
}
