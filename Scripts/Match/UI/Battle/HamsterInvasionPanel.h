#pragma once
#include "Engine/Interface/Interface.h"
#include "HelpSign.h"
#include "SavePeople.h"

// What the player reads of the story while he plays it: who is saved and who isn't, his cards, later how much of the
// boss is left. Whoever is being carried off calls for help, when a rescue fails it says why, and when he has no rounds
// left, where more are. It looks at the director, who needs to know nothing of it.
class HamsterInvasionPanel : public Component {
public:
    enum class State { OFF, SAVE_PEOPLE, BOSS_FIGHT };

private:
    State state = State::OFF;

    Ref<SceneObject> _counters, _people;  // the second one is a part of the first, while people are rescued
    std::vector<Ref<SceneObject>> bossFightStuff, cards;
    Ref<Label> txtSaved, txtKidnapped;
    Ref<ProgressBar> bossHpBar;
    Ref<Sprite> _bossFace;
    Ref<SceneObject> _sign;  // those who call for help have copies of it
    Ref<SceneObject> _failure;
    Ref<Label> _why;

    std::vector<Ref<HelpSign>> _signs;
    Ref<SavePeople> _mission;  // that ran in the last frame
    bool _knowsCrates = false;

    void OnCreated() override;
    void OnFrame() override;
    void TellOfCrates(const std::string& weapon);
    void SwitchState(State newState);
    void ShowPeople();
    void ShowBoss();
    void ShowWhoCalls();
    void SeeWhetherItFailed();

    DESCRIBE(HamsterInvasionPanel, (Component), (),
        (_counters, _people, bossFightStuff, cards, txtSaved, txtKidnapped, bossHpBar, _bossFace, _sign, _failure,
            _why))
};
