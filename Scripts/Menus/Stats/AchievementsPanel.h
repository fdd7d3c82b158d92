#pragma once
#include "AchievementBlock.h"
#include "ConnectionDependedObject.h"

// The achievements: of each group the step that comes next. Who
// isn't signed in to the game service sees what he would earn there.
class AchievementsPanel : public ConnectionDependedObject {
    Ref<AchievementBlock> achievementBlock;  // each is a copy of it
    Ref<SceneObject> achievementGrid;

    void OnCreated() override;
    void UpdatePanelsActivity() override;
    void FillAchivementsUI();

    DESCRIBE(AchievementsPanel, (ConnectionDependedObject), (), (achievementBlock, achievementGrid))
};
