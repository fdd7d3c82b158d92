/*
 * Rebuilds the grid of achievement blocks from the groups of AchievementController, both when
 * achievements have been loaded and when the base class updates its panels. A player who is signed
 * out gets groups that are filled here, without the service.
 */
#include "AchievementsPanel.h"

#include "AchievementController.h"

void AchievementsPanel::OnCreated() {
    AchievementController::AchievementLoadEvent.Add({this, &AchievementsPanel::FillAchivementsUI});
    ConnectionDependedObject::OnCreated();
    if (IsConnected) GPGManager::LoadAchievements();  // the player's language may be another one by now
}
void AchievementsPanel::UpdatePanelsActivity() {
    ConnectionDependedObject::UpdatePanelsActivity();
    FillAchivementsUI();
}

void AchievementsPanel::FillAchivementsUI() {
    // The old blocks go first, or each refill would add a second set below them.
    for (const Ref<SceneObject>& block : achievementGrid->Children()) block->DestroyNow();
    if (!IsConnected) AchievementController::FillAchievementGroups();
    for (const AchievementGroup& group : AchievementController::GetAchievementGroups()) {
        // AchievementBlock needs at least one step; closed groups are hidden while signed out.
        if (group.achievements.empty() || (!IsConnected && !group.isOpen)) continue;
        Copy(achievementBlock->Object(), At(achievementGrid))->Get<AchievementBlock>()->SetData(group);
    }
}
