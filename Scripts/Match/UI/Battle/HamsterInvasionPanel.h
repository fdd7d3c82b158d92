#pragma once
#include "Engine/Engine.h"

// What the player reads of the story while he plays it: who is saved and who isn't, his cards, later how much of the boss is left.
class HamsterInvasionPanel : public Component {
public:
    enum class State { OFF, SAVE_PEOPLE, BOSS_FIGHT };

    static inline Ref<HamsterInvasionPanel> instance;

    void SwitchState(State newState);
    void ActivateCard();

private:
    State state = State::SAVE_PEOPLE;

    DESCRIBE(HamsterInvasionPanel, (Component), (SwitchState, ActivateCard))
};
DESCRIBE_ENUM(HamsterInvasionPanel::State, (OFF, SAVE_PEOPLE, BOSS_FIGHT))
