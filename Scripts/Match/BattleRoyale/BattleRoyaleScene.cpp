#include "BattleRoyaleScene.h"

#include "Engine/Drawing/Surroundings.h"
#include "Land.h"
#include "Maps.h"
#include "RoomClock.h"

float BattleRoyaleScene::HeightAboveGround(const Vector3& place) {
    const std::optional<Vector3> ground = Land::Below(place);
    return place.y - std::max(ground ? ground->y : -Physics::Unlimited, Surroundings::OfScene().waterLevel);
}

// Other islands on the horizon are no land to jump to.
static bool IsLandBelow(const Vector3& place) {
    const Vector2 size = Maps::SizeHere();
    return std::abs(place.x) < size.x / 2 && std::abs(place.z) < size.y / 2 && Land::DryBelow(place);
}
bool BattleRoyaleScene::IsLandOnTheWay(const Vector3& from, const Vector3& way) {
    constexpr float step = 5;  // meters
    for (int i = 0, steps = int(way.Length() / step) + 1; i <= steps; i++)
        if (IsLandBelow(from + way * (float(i) / float(steps)))) return true;
    return false;
}
// Who leaves it there and touches no key: he flies on a little before he falls.
bool BattleRoyaleScene::EndsOnLand(float share) const {
    constexpr float fliesOn = 0.7f;  // seconds
    const Vector3 place = DoorAt(share) + Velocity() * fliesOn;
    return IsLandBelow(place) && Land::IsDryAround(place);
}
void BattleRoyaleScene::FindLand() {
    constexpr int steps = 200;
    constexpr float margin = 0.06f;  // of the course: nobody begins at the outermost shore
    std::vector<float> land;
    for (int i = 0; i <= steps; i++)
        if (const float share = float(i) / steps; IsLandBelow(DoorAt(share))) land.push_back(share);
    if (land.empty()) return Log::Error("The carrier flies over no land");
    _firstLand = land.front() + margin;
    _lastLand = std::max(land.back() - margin, _firstLand);
    std::erase_if(land, [this](float share) { return share < _firstLand || share > _lastLand || !EndsOnLand(share); });
    if (land.empty()) return;
    _firstLand = land.front();
    _lastLand = land.back();
}

void BattleRoyaleScene::StartUfo(const PlannedZoneReducing& plan) {
    constexpr float earliest = -0.1f;  // it comes from afar: the start may lie a moment ahead
    _plan = plan;
    _share = std::max(ShareByClock(), earliest);
    FindLand();
    if (const Vector3 way = Velocity(); way.Length() > 0.00001f) _ufo->SetRotation(Quaternion::Look(way));
    OnFrame();
    ShowCompany(true);
    _ufo->SetActive(true);
}

Vector3 BattleRoyaleScene::Velocity() const {
    if (_plan.timeUfoFly <= 0) return {};
    return (_plan.ufoPositionEnd - _plan.ufoPositionStart) * (1 / float(_plan.timeUfoFly));
}
Vector3 BattleRoyaleScene::DoorAt(float share) const {
    constexpr float toStern = 31, down = 2;
    return PlaceAt(share) - Velocity().Normalized() * toStern - Vector3::Up * down;
}

void BattleRoyaleScene::ShowCompany(bool shown) const {
    for (const Ref<SceneObject>& one : _company) one->SetActive(shown);
}

float BattleRoyaleScene::ShareByClock() const {
    const double flown = RoomClock::Exact() - double(_plan.timeStart);
    return float(flown / double(std::max<int64_t>(_plan.timeUfoFly, 1)));
}

// It never halts: where the clock was set right meanwhile, it flies a little faster or slower until it is where it
// should be. When all have left, it flies on until nobody sees it any more.
void BattleRoyaleScene::OnFrame() {
    constexpr float left = 1.5f, gone = 4, slower = 0.75f, faster = 1.25f;
    if (!_plan.timeStart) return;
    const float step = Time::RealDelta() / float(std::max<int64_t>(_plan.timeUfoFly, 1));
    _share += Clamp(ShareByClock() - _share, step * slower, step * faster);
    _ufo->SetPosition(PlaceAt(_share));
    if (_share > left) ShowCompany(false);
    if (_share > gone) _ufo->SetActive(false);
}
