/*
 * Compares the player's level with the wanted one on activation, on a new level and when the mode
 * is set, and switches objects, sprites, buttons and a label accordingly.
 */
#include "DisableByLevel.h"

#include "Engine/Data/Localization.h"
#include "Events.h"
#include "ModeRestrictController.h"
#include "UserData.h"

void DisableByLevel::OnActivated() {
    Events::onNewLevel.Add({this, &DisableByLevel::Init});
    Init();
}
void DisableByLevel::OnDeactivated() { Events::onNewLevel.Remove({this, &DisableByLevel::Init}); }

void DisableByLevel::Init(int) {
    // A minimum above 0 wins over that of the mode.
    const int wanted = minimumLevel > 0 ? minimumLevel : ModeRestrictController::GetMinimumLevelForMode(modeNum);
    const bool isOpen = UserData::Level >= wanted;
    for (const Ref<SceneObject>& one : enableIfNoLevelGOs)
        if (one) one->SetActive(!isOpen);
    for (const Ref<Sprite>& one : alphaReduseIfNoLevelGOs)
        if (one) one->SetAlpha(isOpen ? 1 : 0.3f);
    for (const Ref<Button>& one : switchButtonsEnabled)
        if (one) one->SetEnabled(isOpen);
    if (disableColliderIfNoLevelGOs) disableColliderIfNoLevelGOs->SetEnabled(isOpen);

    if (!levelLabel) return;
    const std::string number = std::to_string(wanted);
    // The full text needs the level of a mode: with a minimum of its own the label puts the number
    // first.
    const bool isFull = textType == TextType::Full && minimumLevel <= 0;
    levelLabel->SetText(isFull ? Localization::Text("0058") + " " + number : number + " " + Localization::Text("0400"));
}
