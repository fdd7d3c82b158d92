#pragma once
#include "Engine/Engine.h"

// Flies from a turret to the boss in a bow that one can follow, and hurts him when it is there. One that misses goes past him and down.
class Rocket : public Component {
public:
    static void Launch(const Pose& muzzle, const Ref<SceneObject>& target, bool hits);

private:
    float speed = 34;   // meters a second
    float turning = 2;  // how quickly it comes round to its target: shares of the way in a second

    Ref<SceneObject> _target;
    Vector3 _aside;  // of its middle
    bool _hits = false;
    float _flown = 0;  // seconds

    void OnFrame() override;
    void Burst();

    DESCRIBE(Rocket, (Component), (), (speed, turning))
};
