#include "Skydiver.h"

#include "Arsenal.h"
#include "Land.h"
#include "Marksman.h"
#include "PlayerEyes.h"
#include "PlayerFlightController.h"
#include "PlayerManager_2.h"
#include "SceneObjectInstantiater.h"
#include "TargetableObject.h"
#include "WeaponData.h"

static Vector3 Level(const Vector3& way) { return {way.x, 0, way.z}; }

static constexpr int directions = 8;  // to which he looks
static Vector3 Toward(int direction) {
    return Quaternion::Euler(0, 360.f / directions * float(direction), 0) * Vector3::Forward;
}

static std::optional<Vector3> GroundAt(const Vector3& place) {
    constexpr float sky = 100;  // meters
    return Land::DryBelow(place + Vector3::Up * sky);
}
// Beside a house, when it lies in one: nobody gets down from the roof to what is below it.
static std::optional<Vector3> InTheOpen(const Vector3& place) {
    constexpr float above = 2, steps[] = {0, 5, 9, 14};  // meters
    for (const float away : steps)
        for (int i = 0; i < directions; i++) {
            const std::optional<Vector3> ground = GroundAt(place + Toward(i) * away);
            if (ground && std::abs(ground->y - place.y) < above && Land::IsDryAround(*ground)) return ground;
        }
    return {};
}

// Others come down there, or have.
bool Skydiver::IsTaken(const Vector3& place) const {
    constexpr float apart = 60, lower = 3;  // meters
    const Vector3 here = _me->Object()->Position();
    return std::ranges::any_of(TargetableObject::All(), [&](const Ref<TargetableObject>& one) {
        const Vector3 there = one->Object()->Position();
        return there.y < here.y - lower && Level(there - place).Length() < apart;
    });
}

// Where weapons lie, and rather where there are some. Who sees
// others go there leaves it to them if there is another place.
std::optional<Vector3> Skydiver::ChooseLanding(float reach) const {
    constexpr float together = 30;
    constexpr size_t most = 3;  // chances of one
    std::vector<Vector3> guns, chances;
    if (!SceneObjectInstantiater::Instance) return {};
    for (const auto& [id, thing] : SceneObjectInstantiater::Instance->Things())
        if (thing.type == TYPEOBJECT::GUNS && WeaponData::SlotOf(thing.item) != Arsenal::Tools)
            guns.push_back(thing.pose.position);
    for (const Vector3& gun : guns) {
        if (Level(gun - _me->Object()->Position()).Length() > reach || IsTaken(gun)) continue;
        const auto isNear = [&](const Vector3& other) { return Vector3::Distance(gun, other) < together; };
        chances.insert(chances.end(), std::min(size_t(std::ranges::count_if(guns, isNear)), most), gun);
    }
    Random::Shuffle(chances);
    for (const Vector3& gun : chances)
        if (const std::optional<Vector3> spot = InTheOpen(gun)) return spot;
    return {};
}
void Skydiver::AvoidOthers(float reach, float courage) {
    constexpr double often = 1;
    if (!_landing || Time::Now() < _thinksAgain || !IsTaken(*_landing)) return;
    _thinksAgain = Time::Now() + often;
    if (Random::Share() < courage) return;
    const std::optional<Vector3> other = ChooseLanding(reach);
    if (!other) return;
    _landing = other;
    _nearest = 1e9f;
}

// The partner leaves the carrier where it comes nearest to the place that he likes.
void Skydiver::Ride(float courage) {
    constexpr float anywhere = 1e9f, glide = 150;  // meters
    if (!_landing) _landing = ChooseLanding(anywhere);
    AvoidOthers(glide, courage);
    const float away = Level(_landing.value_or(Vector3()) - PlayerEyes::followed->Position()).Length();
    const bool comesNearer = away < _nearest;
    _nearest = std::min(_nearest, away);
    if (_landing && !comesNearer && PlayerFlightController::instance->MayJump())
        PlayerFlightController::instance->Jump();
}

// Far away the partner looks ahead to glide, above the place straight down.
void Skydiver::Fall(float courage, const Marksman& hands) {
    constexpr float above = 2, wide = 60, flat = 35, steep = 78, spare = 0.6f;  // of what he could reach
    AvoidOthers(PlayerFlightController::instance->Reach() * spare, courage);
    const Vector3 way = Level(_landing.value_or(Vector3()) - _me->Object()->Position());
    const float away = way.Length(), pitch = Lerp(steep, flat, Clamp01(away / wide));
    if (away > 1) hands.Turn(Quaternion::Euler(pitch, Quaternion::Look(way).EulerAngles().y, 0) * Vector3::Forward);
    _me->SetMoveDirection(away > above ? way.Normalized() : Vector3());
}
