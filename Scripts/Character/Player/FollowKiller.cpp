#include "FollowKiller.h"

#include "CameraController.h"
#include "Engine/Physics/Ragdoll.h"
#include "Events.h"
#include "GlobalVariables.h"
#include "PlayerManager_2.h"
#include "TargetableObject.h"

void FollowKiller::OnCreated() {
    Events::broadcastString.Add({this, [this](const std::string& word) {
                                     if (word == "NextPlayerKillerCam" && _player->dead) GetNextPlayer();
                                 }});
}

void FollowKiller::Watch(const Ref<SceneObject>& whom, const Vector3& direction) {
    constexpr float down = 20;
    GlobalVariables::currentPlayer = killerTransform = whom;
    _look->SetRotation({down, Quaternion::Look(direction).EulerAngles().y, 0});
}

void FollowKiller::Begin(const Ref<SceneObject>& killer) {
    const Ref<SceneObject> me = _player->Object();
    _out = _shiftZ / 2;  // nearer one would look into the body
    _turning.Stop();
    _killer = killer;
    Watch(me, killer ? killer->Position() - me->Position() : me->Forward());
    if (killer) _turning = Start(TurnTo(killer));
    onBegin(killer);
}
Routine FollowKiller::TurnTo(Ref<SceneObject> killer) {
    co_await Seconds(3);
    if (killer && _player->dead) Watch(killer, killer->Forward());
}

std::vector<Ref<SceneObject>> FollowKiller::Others() const {
    std::vector<Ref<SceneObject>> others;
    for (const Ref<TargetableObject>& one : TargetableObject::All())
        if (one->Object() != _player->Object() && !one->IsDead()) others.push_back(one->Object());
    return others;
}
void FollowKiller::GetNextPlayer() {
    const std::vector<Ref<SceneObject>> others = Others();
    if (others.empty()) return;
    _turning.Stop();
    const auto now = std::ranges::find(others, killerTransform);
    const Ref<SceneObject>& next = now == others.end() || now + 1 == others.end() ? others[0] : now[1];
    Watch(next, next->Forward());
}
bool FollowKiller::HasNextPlayer() {
    return std::ranges::any_of(TargetableObject::All(), [](const Ref<TargetableObject>& one) {
        const Ref<SceneObject>& other = one->Object();
        return other != GlobalVariables::myPlayer && other != GlobalVariables::currentPlayer && !one->IsDead() && other->Get<PlayerManager_2>();
    });
}

bool FollowKiller::IsInTheWay(const SceneObject& other) const {
    constexpr float wide = 0.9f;
    const Vector3 camera = Object()->Position(), middle = other.Position() + Vector3::Up;
    return std::ranges::any_of(std::initializer_list<Ref<SceneObject>>{killerTransform, _killer}, [&](const Ref<SceneObject>& seen) {
        if (!seen) return false;
        const Vector3 way = seen->Position() + Vector3::Up - camera;
        const float share = Vector3::Dot(middle - camera, way) / std::max(Vector3::Dot(way, way), 0.01f);
        return share < 1 && Vector3::Distance(camera + way * std::max(share, 0.f), middle) < wide;
    });
}
void FollowKiller::ClearView() {
    constexpr float faded = 0.12f, quick = 6;  // a second
    constexpr float within = 1;                // meters: with a wall behind him the camera would stand in the one it watches
    const bool atOnce = !_player->dead || !std::exchange(_fades, true);
    _fades = _player->dead;
    for (const Ref<SceneObject>& other : Others()) {
        const bool isWatched = other == killerTransform, fades = _player->dead && (isWatched ? _out < within : other != _killer && IsInTheWay(*other));
        const bool isGone = isWatched || Vector3::Distance(Object()->Position(), other->Position() + Vector3::Up) < 2 * within;  // the camera goes through him
        for (const Ref<::Model>& model : other->GetAllBelow<::Model>()) {
            const float way = (!fades ? 1 : isGone ? 0 : faded) - model->tint.a, most = atOnce ? 1 : quick * Time::Delta();
            model->tint.a += Clamp(way, -most, most);
        }
    }
}

// Behind one who walks the way is free.
void FollowKiller::GoAlong() const {
    constexpr float turns = 1.5f;  // times a second
    const Vector3& now = _look->currentViewRotation;
    const float way = killerTransform->Rotation().EulerAngles().y - now.y;
    _look->SetRotation({now.x, now.y + (way - 360 * std::round(way / 360)) * std::min(1.f, turns * Time::Delta()), 0});
}

// Where a step or a hedge hides his body the camera rises until he sees it.
void FollowKiller::RiseOverSteps(LayerMask walls) const {
    constexpr float rises = 60, steepest = 65, above = 0.15f, half = 0.4f;  // degrees a second, degrees, meters
    const Vector3& now = _look->currentViewRotation;
    const Vector3 nearEnd = WhereHeIs() + Vector3::Up * above - Quaternion::Euler(0, now.y, 0) * Vector3::Forward * half, way = Object()->Position() - nearEnd;
    if (now.x < steepest && Physics::Ray(nearEnd, way.Normalized(), way.Length(), walls)) _look->SetRotation({now.x + rises * Time::Delta(), now.y, 0});
}

// The dead one himself lies where he fell to.
Vector3 FollowKiller::WhereHeIs() const {
    const Ref<Ragdoll> fallen = killerTransform->GetBelow<Ragdoll>();
    return fallen ? fallen->Middle() : killerTransform->Position();
}

void FollowKiller::OnAfterUpdates() {
    constexpr float thickness = 0.2f, comesOut = 0.4f;  // meters, seconds
    constexpr float higher = 8;                         // degrees: what the player is asked stands above
    if (!_player->dead) return _fades ? ClearView() : void();
    if (!killerTransform || !killerTransform->IsActive()) GetNextPlayer();
    if (!killerTransform) return;
    static const LayerMask walls = LayerMask::None().With(Layers::Find("Default")).With(Layers::Find("Terrain"));
    if (killerTransform == _player->Object()) RiseOverSteps(walls);
    else GoAlong();
    const Vector3 from = WhereHeIs() + Vector3::Up * _shiftY, back = _look->View() * -Vector3::Forward;
    const std::optional<Hit> wall = Physics::SphereCast(from, thickness, back, _shiftZ, walls);
    _out = std::min(_out + _shiftZ * Time::Delta() / comesOut, wall ? wall->distance : _shiftZ);
    Object()->SetRotation(_look->View() * Quaternion::Euler(killerTransform == _player->Object() ? 0 : -higher, 0, 0));
    Object()->SetPosition(from + back * _out);
    ClearView();
}
