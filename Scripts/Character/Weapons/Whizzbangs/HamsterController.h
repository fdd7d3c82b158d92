#pragma once
#include "Engine/Engine.h"
#include "Engine/Physics/WheelCollider.h"

// Runs to the enemy who was nearest when it had found its feet, over steps too, and lets the grenade beside it burst
// there. With nobody near it wanders about until its time is over.
class HamsterController : public Component {
public:
    bool attackMyPlayer = false;  // also whoever threw it
    static float TorqueAt(float metersPerSecond);

private:
    float distanceToDitonate = 2, minDistance = 20;  // meters: to burst, and as far as it looks
    float jumpForce = 10;
    Ref<WheelCollider> wheelCollider;

    Ref<SceneObject> nearestPlayer;
    Vector3 lastPos;
    float time = 0, jumpTimer = -2;  // seconds
    bool _runs = false;

    void OnFirstRun() override { Start(FindItsFeet()); }
    void OnPhysicsStep() override;
    Routine FindItsFeet();
    void ChooseTarget();
    void Steer();
    void Drive();
    void Hop();
    bool IsThere() const;

    DESCRIBE(
        HamsterController, (Component), (attackMyPlayer), (distanceToDitonate, minDistance, jumpForce, wheelCollider))
};
