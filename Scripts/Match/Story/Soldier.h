#pragma once
#include "Engine/Engine.h"

// Fights beside the player where people are to be rescued: walks about, aims at drones, misses some, reloads. He draws their fire; what he hits he
// doesn't hurt. Before and after the fight he looks at the player.
class Soldier : public Component {
public:
    enum class State { WAKE, ATTACK_TARGET, GO_TO_NODE, LOOK_AT_PLAYER };

    Ref<SceneObject> target;  // what he aims at; a drone that shoots at him sets its own ship

    static const std::vector<Ref<Soldier>>& AllInScene() { return allInScene; }

    void SwitchState(State newState);
    State Now() const { return state; }

private:
    static inline std::vector<Ref<Soldier>> allInScene;
    BEGINS_ANEW(allInScene)

    State state = State::WAKE;

    DESCRIBE(Soldier, (Component), (SwitchState), ())
};
DESCRIBE_ENUM(Soldier::State, (WAKE, ATTACK_TARGET, GO_TO_NODE, LOOK_AT_PLAYER))
