#include "FollowKiller.h"

#include "CameraController.h"
#include "GlobalVariables.h"
#include "PlayerManager_2.h"

void FollowKiller::Watch(const Ref<SceneObject>& whom, const Vector3& direction, float pitch) {
    GlobalVariables::currentPlayer = killerTransform = whom;
    _look->SetRotation({pitch, Quaternion::Look(direction).EulerAngles().y, 0});
}

void FollowKiller::Begin(const Ref<SceneObject>& killer) {
    constexpr float down = 24;
    const Ref<SceneObject> me = _player->Object();
    _out = 0;
    _turning.Stop();
    Watch(me, killer ? killer->Position() - me->Position() : me->Forward(), down);
    if (killer) _turning = Start(TurnTo(killer));
}
Routine FollowKiller::TurnTo(Ref<SceneObject> killer) {
    constexpr float down = 10;
    co_await Seconds(3);
    if (killer && _player->dead) Watch(killer, killer->Forward(), down);
}

void FollowKiller::OnAfterUpdates() {
    constexpr float thickness = 0.2f, comesOut = 0.4f;
    if (!_player->dead || !killerTransform) return;
    static const LayerMask walls = LayerMask::None().With(Layers::Find("Default")).With(Layers::Find("Terrain"));
    const Vector3 from = killerTransform->Position() + Vector3::Up * _shiftY, back = _look->View() * -Vector3::Forward;
    const std::optional<Hit> wall = Physics::SphereCast(from, thickness, back, _shiftZ, walls);
    _out = std::min(_out + _shiftZ * Time::Delta() / comesOut, wall ? wall->distance : _shiftZ);
    Object()->SetRotation(_look->View());
    Object()->SetPosition(from + back * _out);
}
