/*
 * Moves the camera while the player is dead. Begin shows his own body first and, if there is a
 * killer, starts a wait after which the view goes over to that one. killerTransform holds whoever
 * is watched, so at first the player himself. OnAfterUpdates keeps the camera behind that one, as
 * far out as walls allow.
 */
#include "FollowKiller.h"

#include "CameraController.h"
#include "GlobalVariables.h"
#include "PlayerManager_2.h"

void FollowKiller::Watch(const Ref<SceneObject>& whom, const Vector3& direction) {
    constexpr float down = 20;
    GlobalVariables::currentPlayer = killerTransform = whom;
    _look->SetRotation({down, Quaternion::Look(direction).EulerAngles().y, 0});
}

void FollowKiller::Begin(const Ref<SceneObject>& killer) {
    const Ref<SceneObject> me = _player->Object();
    _out = _shiftZ / 2;  // nearer one would look into the body
    // A turn still waiting from an earlier death would otherwise switch the view in this one.
    _turning.Stop();
    Watch(me, killer ? killer->Position() - me->Position() : me->Forward());
    if (killer) _turning = Start(TurnTo(killer));
    onBegin(killer);
}
Routine FollowKiller::TurnTo(Ref<SceneObject> killer) {
    co_await Seconds(3);
    if (killer && _player->dead) Watch(killer, killer->Forward());
}

// Behind one who walks the way is free.
void FollowKiller::GoAlong() const {
    constexpr float turns = 1.5f;  // times a second
    const Vector3& now = _look->currentViewRotation;
    const float way = killerTransform->Rotation().EulerAngles().y - now.y;
    // Takes the shorter way round: from 350 to 10 the plain difference is -340, the rounding adds
    // 360, and the view turns 20 onward. The pitch stays.
    _look->SetRotation({now.x, now.y + (way - 360 * std::round(way / 360)) * std::min(1.f, turns * Time::Delta()), 0});
}

void FollowKiller::OnAfterUpdates() {
    constexpr float thickness = 0.2f, comesOut = 0.4f;  // meters, seconds
    if (!_player->dead || !killerTransform) return;
    if (killerTransform != _player->Object()) GoAlong();
    static const LayerMask walls = LayerMask::None().With(Layers::Find("Default")).With(Layers::Find("Terrain"));
    const Vector3 from = killerTransform->Position() + Vector3::Up * _shiftY, back = _look->View() * -Vector3::Forward;
    const std::optional<Hit> wall = Physics::SphereCast(from, thickness, back, _shiftZ, walls);
    // A wall pulls the camera in at once, but it goes out gradually, the whole _shiftZ in 0.4
    // seconds.
    _out = std::min(_out + _shiftZ * Time::Delta() / comesOut, wall ? wall->distance : _shiftZ);
    Object()->SetRotation(_look->View());
    Object()->SetPosition(from + back * _out);
}
