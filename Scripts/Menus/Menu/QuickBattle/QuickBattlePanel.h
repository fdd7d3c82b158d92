#pragma once
#include "MenuBase.h"

// The ways into a battle, in one click each.
class QuickBattlePanel : public MenuBase {
public:
    void OnArenaClick();
    void OnBotDeathmatchClick();
    void OnCapturePointClick();
    void OnBattleRoyaleClick();
    void OnBuildingClick();
    void ShowSelectMissions();
    void OnPracticeClick();

private:
    Ref<SceneObject> craftTutorialStarter;  // for those whose level opens the building of maps

    void OnShow() override;

    DESCRIBE(QuickBattlePanel, (MenuBase),
        (OnArenaClick, OnBotDeathmatchClick, OnCapturePointClick, OnBattleRoyaleClick, OnBuildingClick, ShowSelectMissions, OnPracticeClick), (craftTutorialStarter))
};
