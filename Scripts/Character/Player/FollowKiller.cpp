#include "FollowKiller.h"

#include "CameraController.h"
#include "Engine/Physics/Ragdoll.h"
#include "Events.h"
#include "Fading.h"
#include "Life.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "PlayerEyes.h"
#include "PlayerManager_2.h"
#include "TargetableObject.h"

void FollowKiller::OnCreated() {
    const auto hear = [this](const std::string& word) {
        if (word == "NextPlayerKillerCam" && _player->dead()) GetNextPlayer();
    };
    Events::broadcastString.Add({this, hear});
}

void FollowKiller::Watch(const Ref<SceneObject>& whom) {
    PlayerEyes::followed = killerTransform = whom;
    _looksAround = false;
    _angle = {};
    _tried = 0;
    TryAngles(24);
    _look->SetRotation({_angle.down, WayToShow() + _angle.turned, 0});
    _seen = _look->currentViewRotation;
}

void FollowKiller::Begin(const Ref<SceneObject>& killer) {
    _turning.Stop();
    _killer = killer;
    Watch(_player->Object());
    // Nearer one would look into the body.
    _shoulder.SetBack(ShoulderView::Free(Above(_angle.down), _look->View() * -Vector3::Forward, _shiftZ / 2));
    _turning = Start(TurnTo(killer));
    onBegin(killer);
}
Routine FollowKiller::TurnTo(Ref<SceneObject> killer) {
    co_await Seconds(3);
    if (!_player->dead()) co_return;
    if (killer) Watch(killer);
    else if (ModeController::Rules().deadLookOn) GetNextPlayer();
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
    Watch(now == others.end() || now + 1 == others.end() ? others[0] : now[1]);
}
bool FollowKiller::HasNextPlayer() {
    if (!ModeController::Rules().deadLookOn) return false;
    return std::ranges::any_of(TargetableObject::All(), [](const Ref<TargetableObject>& one) {
        const Ref<SceneObject>& other = one->Object();
        return other != Life::Mine().body && other != PlayerEyes::followed && !one->IsDead();
    });
}

bool FollowKiller::IsInTheWay(const SceneObject& other) const {
    constexpr float wide = 0.9f;
    const Vector3 camera = Object()->Position(), middle = other.Position() + Vector3::Up;
    const auto hides = [&](const Ref<SceneObject>& seen) {
        if (!seen) return false;
        const Vector3 way = seen->Position() + Vector3::Up - camera;
        const float share = Vector3::Dot(middle - camera, way) / std::max(Vector3::Dot(way, way), 0.01f);
        return share < 1 && Vector3::Distance(camera + way * std::max(share, 0.f), middle) < wide;
    };
    return hides(killerTransform) || hides(_killer);
}
void FollowKiller::ClearView() {
    constexpr float faded = 0.12f, quick = 6;  // a second
    constexpr float within = 1;                // meters: with a wall behind him the camera stands in whom it watches
    const bool atOnce = !_player->dead() || !std::exchange(_fades, true);
    _fades = _player->dead();
    for (const Ref<TargetableObject>& one : TargetableObject::All()) {
        const Ref<SceneObject>& other = one->Object();
        if (other == _player->Object()) continue;
        const bool isWatched = other == killerTransform;
        const bool isStranger = other != _killer && !one->IsDead();
        const bool hides = isWatched ? _shoulder.Back() < within : isStranger && IsInTheWay(*other);
        const bool fades = _player->dead() && hides;
        const float away = Vector3::Distance(Object()->Position(), other->Position() + Vector3::Up);
        const bool isGone = isWatched || away < 2 * within;  // the camera goes through him
        const Ref<Fading> look = other->GetOrAdd<Fading>();
        const float way = (!fades ? 1 : isGone ? 0 : faded) - look->Shown(), most = atOnce ? 1 : quick * Time::Delta();
        look->Show(look->Shown() + Clamp(way, -most, most));
    }
}

// From the dead one's body to the one who did it; with all others ahead, since behind one who walks the way is free.
float FollowKiller::WayToShow() const {
    const Ref<SceneObject> me = _player->Object();
    const bool toKiller = killerTransform == me && _killer && Vector3::Distance(_killer->Position(), WhereHeIs()) > 1;
    return Quaternion::Look(toKiller ? _killer->Position() - WhereHeIs() : killerTransform->Forward()).EulerAngles().y;
}

ShoulderView::Reach FollowKiller::Reach(const Angle& angle) const {
    constexpr float trunk = 0.6f;  // nobody aims here, so trees may pass too
    return {.side = angle.side, .back = _shiftZ, .overLowWalls = true, .post = trunk};
}

// How much of the whole picture walls would fill, in tenths; those right beside the lens are dark and count more.
float FollowKiller::WallsInPicture(const Vector3& place, const Quaternion& view) const {
    constexpr float near = 4, beside = 1.5f, dark = 3, ground = 0.7f;  // meters; a weight; how upright its normal is
    const Quaternion toLens = Object()->Rotation().Inverse();
    float walls = 0;
    for (const float right : {0.05f, 0.25f, 0.5f, 0.75f, 0.95f})
        for (const float up : {0.85f, 0.5f, 0.15f}) {
            const Vector3 way = view * (toLens * Object()->Get<Camera>()->ViewportRay({right, up}).direction);
            const std::optional<Hit> hit = Physics::Ray(place, way, near, ShoulderView::Walls());
            if (hit && hit->normal.y < ground) walls += hit->distance < beside ? dark : 1;
        }
    return walls;
}
// What would be wrong with a picture that is taken so: walls near the lens,
// who is hidden or beside it, a lens too near. Counts to about `most`.
float FollowKiller::Flaws(const Angle& angle, float most) const {
    constexpr float near = 4, lying = 0.3f;                 // meters: of a wall, and of his middle above the ground
    constexpr float hidden = 3, lost = 6, squeezed = 1.5f;  // weights, against a tenth of the picture
    // How far from its middle the camera sees well, a meter away; who lies may be lower.
    constexpr float wide = 1, high = 0.5f, low = 0.55f;
    const Quaternion view = Quaternion::Euler(angle.down, WayToShow() + angle.turned, 0);
    const bool isHimself = killerTransform == _player->Object();
    const float stillFalls = isHimself ? std::max(0.f, WhereHeIs().y - killerTransform->Position().y - lying) : 0;
    const Vector3 from = Above(angle.down) - Vector3::Up * stillFalls;
    const Vector3 place = ShoulderView::PlaceAt(from, view, Reach(angle));
    float flaws = std::abs(angle.turned) / 70 + (angle.down - Angle().down) / 20 +
        squeezed * (1 - Vector3::Distance(place, from) / _shiftZ);
    for (const Ref<SceneObject>& seen : {killerTransform, isHimself ? _killer : nullptr}) {
        if (!seen) continue;
        const bool isFallen = isHimself && seen == killerTransform;
        const float above = isFallen ? 0.2f - stillFalls : 1;
        const Vector3 way = (isFallen ? WhereHeIs() : seen->Position()) + Vector3::Up * above - place;
        const Vector3 inView = view.Inverse() * way;
        const float lowest = isHimself ? low : high;
        const bool isAtHeight = inView.y < high * inView.z && inView.y > -lowest * inView.z;
        const bool isInPicture = inView.z > 0 && std::abs(inView.x) < wide * inView.z && isAtHeight;
        if (!isInPicture || Physics::Ray(place, way.Normalized(), way.Length(), ShoulderView::Walls()))
            flaws += isFallen ? lost : hidden;  // the other one is shown soon
    }
    if (isHimself) return flaws < most ? flaws + WallsInPicture(place, view) : flaws;
    for (const float aside : {-50.f, -30.f, 0.f, 30.f, 50.f})
        for (const float down : {12.f, -12.f}) {
            if (flaws >= most) return flaws;
            const Quaternion look = Quaternion::Euler(down, WayToShow() + angle.turned + aside, 0);
            if (Physics::Ray(place, look * Vector3::Forward, near, ShoulderView::Walls())) flaws++;
        }
    return flaws;
}
static std::vector<FollowKiller::Angle> EveryAngle() {
    std::vector<FollowKiller::Angle> angles;
    for (const float down : {20.f, 36.f, 52.f})
        for (const float turned : {0.f, 20.f, -20.f, 40.f, -40.f, 65.f, -65.f, 90.f, -90.f, 130.f, -130.f, 180.f})
            for (const float side : {0.85f, -0.85f}) angles.push_back({turned, down, side});
    return angles;
}
// Only a few in a frame, since each asks for many walls.
void FollowKiller::TryAngles(int count) {
    constexpr float good = 1, better = 1;
    static const std::vector<Angle> angles = EveryAngle();
    float now = Flaws(_angle, std::numeric_limits<float>::max());
    for (; count > 0 && now > good; count--) {
        const Angle& next = angles[_tried++ % angles.size()];
        if (const float flaws = Flaws(next, now - better); flaws < now - better) {
            now = flaws;
            _angle = next;
        }
    }
}

// After the one who did it, until he looks around himself.
void FollowKiller::Turn() {
    constexpr float turns = 2;  // times a second
    constexpr int hurried = 6;  // he looks at himself for three seconds only, and a wall may be where he falls to
    const Vector3& now = _look->currentViewRotation;
    _looksAround |= now != _seen;
    if (_looksAround && killerTransform == _player->Object()) return;
    TryAngles(killerTransform == _player->Object() ? hurried : 1);
    const float share = std::min(1.f, turns * Time::Delta());
    const float way = std::remainder(WayToShow() + _angle.turned - now.y, 360.f);
    _look->SetRotation({_looksAround ? now.x : Lerp(now.x, _angle.down, share), now.y + way * share, 0});
}

// The dead one himself lies where he fell to.
Vector3 FollowKiller::WhereHeIs() const {
    const Ref<Ragdoll> fallen = killerTransform->GetBelow<Ragdoll>();
    return fallen ? fallen->Middle() : killerTransform->Position();
}

// Where a wall behind him leaves no room, whoever looks down from higher up still sees him.
Vector3 FollowKiller::Above(float down) const {
    constexpr float rises = 0.045f;  // meters a degree
    const Ref<Ragdoll> figure = killerTransform->GetBelow<Ragdoll>();
    const bool lies = figure && figure->IsLimp();
    // The feet of who climbs a step are in it for a moment.
    const Vector3 body = WhereHeIs() + Vector3::Up * (lies ? 0 : _shiftY);
    const float higher = (lies ? _shiftY : 0) + rises * std::max(0.f, down - Angle().down);
    return body + Vector3::Up * ShoulderView::Free(body, Vector3::Up, higher);
}

void FollowKiller::OnAfterUpdates() {
    constexpr float higher = 8;  // degrees: what the player is asked stands above
    if (!_player->dead()) {
        if (_fades) ClearView();
        return;
    }
    if (!killerTransform || !killerTransform->IsActive()) GetNextPlayer();
    if (!killerTransform) return;
    Turn();
    _seen = _look->currentViewRotation;
    Object()->SetRotation(_look->View() * Quaternion::Euler(killerTransform == _player->Object() ? 0 : -higher, 0, 0));
    Object()->SetPosition(_shoulder.Follow(Above(_look->currentViewRotation.x), _look->View(), Reach(_angle)));
    ClearView();
}
