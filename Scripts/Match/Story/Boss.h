#pragma once
#include "Engine/Engine.h"

// The ship that has sent the drones. It cruises over the water, throws wind-up crabs, lets others glide down, and calls drones each time that it
// has lost a fifth; until they have left it nothing hurts it. Many light hits do more than a heavy one.
class Boss : public Component {
public:
    enum class State { IDLE, COMBAT, SPAWN_DRONES, DIED };

    float hp = 0;
    Ref<SceneObject> spaceShip;  // what one sees and hits

    void SetupSpecs();
    void ForceEnable() { SwitchState(State::COMBAT); }
    void SwitchState(State newState);
    void TurretAttack(const Vector3& hitPoint);
    void Hitted(float damage, const Vector3& where);
    bool IsImmortal() const { return immortal; }
    State Now() const { return state; }

private:
    State state = State::IDLE;
    bool immortal = false;

    DESCRIBE(Boss, (Component), (hp, spaceShip, SetupSpecs, ForceEnable, IsImmortal), ())
};
DESCRIBE_ENUM(Boss::State, (IDLE, COMBAT, SPAWN_DRONES, DIED))
