/*
 * Weighs the reasons for a free mouse and hands the outcome to Cursor. CheckScene clears the
 * reasons of the last scene, but the cursor itself changes only with ChangeState.
 */
#include "CursorController.h"

#include <algorithm>

#include "BattleController.h"
#include "Engine/Input/Cursor.h"
#include "Engine/Scenes/Scene.h"

void CursorController::CheckScene(const std::string& scene) {
    static constexpr const char* withoutPlay[] = {"GaragePlayer", "DevConsole", "KickScene", "App", "PrivacyPolicy"};
    isSpecialMap = std::ranges::count(withoutPlay, scene) > 0;
    isNeedCursor = isDead = isMatchEnd = false;
    menuCount = 0;
}

bool CursorController::isMenu() {
    if (menuCount <= 0 && BattleController::IsBattleActive()) return false;
    // Outside an active battle the mouse counts as being in a menu even if none is open. Training
    // is exempt, open menus included; there the other reasons in IsNone must free it.
    return Scenes::Active().Name() != "Training";
}
void CursorController::ChangeState() {
    Cursor::SetLocked(!IsNone());
    Cursor::SetVisible(IsNone());
}
