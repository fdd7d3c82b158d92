#pragma once
#include "ShipFlight.h"

// How a drone finds its way: at its height over the ground, above the
// houses, round what it would fly against, and not into its mates.
class DroneFlight : public ShipFlight {
public:
    std::optional<float> ground;  // from where its heights count; none: from whatever is below it
    float flySpeedHor = 7, flySpeedVer = 4;

    float Ground() const;
    float Height() const { return Object()->Position().y - Ground(); }
    float LowestFor(float height) const;  // where that is in the world, or higher when something is in the way
    Vector3 WayTo(const Ref<SceneObject>& other) const;

    void Follow(const Ref<SceneObject>& somebody);
    void BackOff(const Ref<SceneObject>& somebody);
    void Circle(const Ref<SceneObject>& somebody, float share);  // of its speed; below 0 the other way round
    void Climb(float height);
    void KeepClear();  // last of all, as it changes the course

private:
    float distToSlowdown = 15;
    Ref<SceneObject> _followed;
    Vector3 _wasAt;

    DESCRIBE(DroneFlight, (ShipFlight), (flySpeedHor, flySpeedVer), (distToSlowdown))
};
