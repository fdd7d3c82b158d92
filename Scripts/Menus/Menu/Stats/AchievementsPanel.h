#pragma once
#include "AchievementBlock.h"
#include "ConnectionDependedObject.h"

// The achievements: of each group the step that comes next.
class AchievementsPanel : public ConnectionDependedObject {
    Ref<AchievementBlock> achievementBlock;  // each is a copy of it
    Ref<SceneObject> achievementGrid, _waiting;

    void OnCreated() override;
    void UpdatePanelsActivity() override;
    void FillAchivementsUI();

    DESCRIBE(AchievementsPanel, (ConnectionDependedObject), (), (achievementBlock, achievementGrid, _waiting))
};
