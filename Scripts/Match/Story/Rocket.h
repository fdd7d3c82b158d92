#pragma once
#include "Engine/Engine.h"

// Flies from a turret to the boss in a bow that one can follow, and hurts him
// where it strikes. One that misses goes past him and bursts for nothing.
class Rocket : public Component {
public:
    static void Launch(const Pose& muzzle, const Ref<SceneObject>& target, bool hits);

private:
    float speed = 28;  // meters a second
    float turning = 2.5f;

    Ref<SceneObject> _target;
    Vector3 _aside;  // of its middle
    bool _hits = false;
    float _flown = 0;  // seconds

    void OnFrame() override;
    void Burst(const Vector3& place);

    DESCRIBE(Rocket, (Component), (), (speed, turning))
};
