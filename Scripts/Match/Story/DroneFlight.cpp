/*
 * Steers a drone by setting its course, the velocity it wants, and its heading, the way it faces.
 * Follow, BackOff and Circle each write the whole course with no upward part, so Climb has to come
 * after them to put in the vertical speed. KeepClear then adds sideways pushes to what is there
 * and would be overwritten if it came earlier.
 */
#include "DroneFlight.h"

#include "Drone.h"
#include "Engine/Drawing/Surroundings.h"
#include "Walls.h"

static Vector3 Level(const Vector3& way) { return {way.x, 0, way.z}; }
Vector3 DroneFlight::WayTo(const Ref<SceneObject>& other) const {
    return Level(other->Position() - Object()->Position());
}

float DroneFlight::Ground() const {
    constexpr float high = 60;
    if (ground) return *ground;
    const Vector3 here = Object()->Position();
    const std::optional<Hit> below = Physics::Ray(here, -Vector3::Up, high, Walls::Layers());
    // With nothing solid within 60 m the ground counts as 60 m below. Water is the least it can
    // be, so heights over a sea bed start at the surface.
    return std::max(below ? below->point.y : here.y - high, Surroundings::OfScene().waterLevel);
}

// Houses that stand there, or where it will be in a second, it flies
// over; below what is higher, such as a crane, it flies through.
float DroneFlight::LowestFor(float height) const {
    constexpr float high = 12, clear = 2.4f;
    const float from = Ground();
    float lowest = from + height;
    // With the ground at 0 and a height of 5, a roof at 8 lifts the result to 10.4. The ray starts
    // 12 m up, so higher tops are not found.
    for (const Vector3& place : {Object()->Position(), Object()->Position() + Level(Velocity())}) {
        const Vector3 above{place.x, from + high, place.z};
        const std::optional<Hit> top = Physics::Ray(above, -Vector3::Up, high, Walls::Layers());
        if (top) lowest = std::max(lowest, top->point.y + clear);
    }
    return lowest;
}
void DroneFlight::Climb(float height) {
    constexpr float soft = 1.5f;  // shares of the way in a second
    // 2 m too low gives 3 m/s up; 10 m would give 15 and is cut to 4.
    course.y = Clamp((LowestFor(height) - Object()->Position().y) * soft, -flySpeedVer, flySpeedVer);
}

// It goes along with whoever walks, so that nobody simply outruns it.
void DroneFlight::Follow(const Ref<SceneObject>& somebody) {
    constexpr float soft = 3;
    // A new target starts from its own place, or the jump from the former one would count as its
    // pace.
    if (std::exchange(_followed, somebody) != somebody) _wasAt = somebody->Position();
    const Vector3 step = Level(somebody->Position() - std::exchange(_wasAt, somebody->Position()));
    const Vector3 pace = step / std::max(Time::Delta(), 0.001f);
    const Vector3 way = WayTo(somebody);
    // Close by, three times the distance is the limit, so it settles instead of overshooting: at 1
    // m no more than 3 m/s.
    const float speed = std::min(SpeedTo(way.Length(), flySpeedHor, distToSlowdown), way.Length() * soft);
    // A pace of flySpeedHor or more, as after a leap, is left out altogether and not cut down.
    course = way.Normalized() * speed + (pace.Length() < flySpeedHor ? pace : Vector3());
    heading = way;
}
void DroneFlight::BackOff(const Ref<SceneObject>& somebody) {
    heading = WayTo(somebody);
    course = heading.Normalized() * (-flySpeedHor / 2);
}
void DroneFlight::Circle(const Ref<SceneObject>& somebody, float share) {
    heading = WayTo(somebody);
    course = Vector3::Cross(Vector3::Up, heading).Normalized() * (flySpeedHor * share);
}

void DroneFlight::KeepClear() {
    constexpr float wide = 4.5f, hull = 1, far = 4;
    const Vector3 here = Object()->Position();
    for (const Ref<Drone>& other : Drone::AllInScene()) {
        const Vector3 apart = here - other->Object()->Position();
        if (other->Object() != Object() && apart.Length() < wide)
            course += Level(apart).Normalized() * (wide - apart.Length());
    }
    // The push grows as the wall nears: nothing at 4 m, 10.5 m/s at 1 m with a speed of 7.
    if (const std::optional<Hit> wall = Physics::SphereCast(here, hull, Velocity().Normalized(), far, Walls::Layers()))
        course += Level(wall->normal) * (flySpeedHor * (1 - wall->distance / far) * 2);
}
