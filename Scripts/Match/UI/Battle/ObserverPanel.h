#pragma once
#include "Engine/Interface/Interface.h"

// Tells the place of a player who is out of a battle royale, or has
// won it, and counts down to his result. The dead needn't wait for it.
class ObserverPanel : public Component {
public:
    void ObserveRespawn(int place, int delay);
    static void ShowResult();

private:
    Ref<SceneObject> _panel, _victory, _result;
    Ref<Label> _labelResult, _time;
    const Sound* _victorySound = nullptr;
    Routine _timer;
    bool _isThere = false;  // unless the table of the players is

    void OnCreated() override;
    void OnFrame() override;
    void Hide();
    Routine ObserveTimer(int seconds);

    DESCRIBE(ObserverPanel, (Component), (ObserveRespawn, ShowResult),
        (_panel, _victory, _result, _labelResult, _time, _victorySound))
};
