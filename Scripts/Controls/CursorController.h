#pragma once
#include <string>

#include "Engine/Time/RunState.h"

// Whether the mouse turns the view or points at things: it is free as soon as anything needs it. Whoever changes something here calls
// ChangeState when it is to be seen.
class CursorController {
public:
    static void PlayerDead() { isDead = true; }
    static void PlayerRespawned() { isDead = false; }
    static void UnlockCursor() { isNeedCursor = true; }
    static void LockCursor() { isNeedCursor = false; }
    static void MatchEnd() { isMatchEnd = true; }
    static void ShowMenu() { menuCount++; }
    static void CloseMenu() { menuCount = menuCount > 0 ? menuCount - 1 : 0; }
    static void CheckScene(const std::string& scene);  // begins anew

    static bool isMenu();
    static bool IsNone() { return isSpecialMap || isMenu() || isMatchEnd || isDead || isNeedCursor; }  // nothing to aim at
    static void ChangeState();

private:
    static inline bool isSpecialMap = false, isNeedCursor = false, isDead = false, isMatchEnd = false;
    static inline int menuCount = 0;
    BEGINS_ANEW(isSpecialMap, isNeedCursor, isDead, isMatchEnd, menuCount)
};
