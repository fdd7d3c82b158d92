/*
 * Weighs the time until the next circle starts to close against the way back into it at a steady
 * pace. The questions about places are answered from the circle alone, while DrivesOn also
 * remembers whether the partner has set off. Without a storm nothing is forbidden and nobody is
 * driven on.
 */
#include "StormWatch.h"

#include "RoomClock.h"
#include "StormController.h"

// The gap between the first two keeps him from turning back at the edge: with a radius of 100 he
// may set off from beyond 90, and stops fleeing only within 80.
static constexpr float inside = 0.9f, wellInside = 0.8f, inSight = 1.1f;  // shares of a circle's radius
static constexpr float pace = 4;                                          // meters a second, with all turns

static float AwayFrom(const ZoneCycles& circle, const Vector3& place) {
    return (Vector2{place.x, place.z} - circle.Middle()).Length();
}
static bool IsWithin(const ZoneCycles& circle, const Vector3& place, float share) {
    return AwayFrom(circle, place) < circle.radius * share;
}
// Subtracted as double, since float would lose fractions of a large clock time; below zero once
// the closing has begun.
static float SecondsLeft(const ZoneCycles& next) { return float(double(next.timeToStartReduce) - RoomClock::Exact()); }

const StormController* StormWatch::Storm() {
    const StormController* const storm = StormController::instance.Get();
    return storm && storm->Next().radius > 0 ? storm : nullptr;
}
float StormWatch::SecondsBack(const ZoneCycles& next, const Vector3& place) {
    // At 170 meters from the middle of a circle of radius 100 it is (170 - 90) / 4 = 20 seconds;
    // within 90 it is 0.
    return std::max(0.f, AwayFrom(next, place) - next.radius * inside) / pace;
}

bool StormWatch::DrivesOn(const Vector3& here) {
    const StormController* const storm = Storm();
    const bool isSafe = !storm || IsWithin(storm->Next(), here, _flees ? wellInside : inside);
    // Between the two cases _flees stays as it was. The else branch may use storm, because without
    // one isSafe is true.
    if (isSafe) _flees = false;
    else if (storm->IsOutside(here) || SecondsLeft(storm->Next()) < SecondsBack(storm->Next(), here) + care)
        _flees = true;
    return _flees;
}

bool StormWatch::Allows(const Vector3& here, const Vector3& place) const {
    const StormController* const storm = Storm();
    if (!storm || IsWithin(storm->Next(), place, inside)) return true;
    const float there = Vector2{place.x - here.x, place.z - here.z}.Length() / pace;
    // There and back, with care to spare: 40 meters to go and 20 seconds back need more than 10 +
    // 20 + 20 = 50 seconds left.
    return !storm->IsOutside(place) && SecondsLeft(storm->Next()) > there + SecondsBack(storm->Next(), place) + care;
}

bool StormWatch::IsInSight(const Vector3& place) { return !Storm() || IsWithin(Storm()->Next(), place, inSight); }
bool StormWatch::IsRefuge(const Vector3& place) { return !Storm() || IsWithin(Storm()->Next(), place, wellInside); }

Vector3 StormWatch::RefugeNearest(const Vector3& place) {
    if (IsRefuge(place)) return place;
    const ZoneCycles& next = Storm()->Next();
    const Vector3 middle{next.plannedPosX, place.y, next.plannedPosZ};
    // Moves the place along its line to the middle, at its own height. It can't be the middle
    // itself, which IsRefuge has already let through, so the direction exists.
    return middle + (place - middle).Normalized() * (next.radius * wellInside);
}
Vector3 StormWatch::SomewhereSafe(const Vector3& here) {
    if (!Storm()) return here;
    const ZoneCycles& next = Storm()->Next();
    const Quaternion turn = Quaternion::Euler(0, Random::Between(0.f, 360.f), 0);
    // The root spreads the places evenly over the area; without it they would crowd around the
    // middle.
    const float away = next.radius * wellInside * std::sqrt(Random::Share());
    const Vector3 anywhere = turn * Vector3::Forward * away;
    return {next.plannedPosX + anywhere.x, here.y, next.plannedPosZ + anywhere.z};
}
