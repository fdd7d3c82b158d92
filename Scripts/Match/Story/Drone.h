#pragma once
#include "Engine/Engine.h"

class SavePeople;

// A small ship that comes for people: it lowers itself over one, pulls him up and flies off with him. Where nobody is left to take it fights
// the soldier, the player or a turret. Whoever it carries above a third of the way is lost, and it can't be hurt any more.
class Drone : public Component {
public:
    enum class State { IDLE, SEARCH_TARGET, MOVE_TO_HOSTAGE, KIDNAP, ATTACK_TARGET, FLY_UP, FLY_OUT, FLY_IN };
    enum class TargetType { SOLDIER, PLAYER, TURRET, HOSTAGE };

    int group = 0;  // its rescue, or for those of the boss the turret that it goes for
    float hp = 70;
    float flySpeedHor = 7;       // meters a second
    Ref<SceneObject> spaceShip;  // what one sees and hits: it flies over the place of this object

    static const std::vector<Ref<Drone>>& AllInScene() { return allInScene; }

    void SetupSpecs();
    void SwitchState(State newState);
    void SetTarget(const Ref<SceneObject>& newTarget, TargetType kind);
    void Hitted(float damage, const Vector3& where);
    State Now() const { return state; }
    TargetType Aim() const { return targetType; }

    static constexpr float Fatal = 10000;  // a hit that nobody has earned

private:
    static inline std::vector<Ref<Drone>> allInScene;
    BEGINS_ANEW(allInScene)

    State state = State::IDLE;
    TargetType targetType = TargetType::HOSTAGE;
    Ref<SceneObject> target;

    DESCRIBE(Drone, (Component), (group, hp, flySpeedHor, spaceShip, SetupSpecs, SwitchState), ())
};
DESCRIBE_ENUM(Drone::State, (IDLE, SEARCH_TARGET, MOVE_TO_HOSTAGE, KIDNAP, ATTACK_TARGET, FLY_UP, FLY_OUT, FLY_IN))
DESCRIBE_ENUM(Drone::TargetType, (SOLDIER, PLAYER, TURRET, HOSTAGE))
