#pragma once
#include "Engine/Engine.h"

class Drone;

// Fires at the boss once a card has woken it. Drones that shoot at it shut it down until they are all gone.
class Turret : public Component {
public:
    enum class State { DISABLED, ENABLED, ENABLING, ATTACKED_BY_DRONE };

    void SwitchState(State newState);
    void ForceEnable() { SwitchState(State::ENABLING); }
    void CheckPlayerHasCard();
    void AttackedBy(const Ref<Drone>& drone);
    State Now() const { return state; }

private:
    State state = State::DISABLED;
    std::vector<Ref<Drone>> drones;  // that have shot at it

    DESCRIBE(Turret, (Component), (ForceEnable, SwitchState), ())
};
DESCRIBE_ENUM(Turret::State, (DISABLED, ENABLED, ENABLING, ATTACKED_BY_DRONE))
