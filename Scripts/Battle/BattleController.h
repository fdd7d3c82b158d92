#pragma once
#include "Engine/Time/RunState.h"

// What others ask about the running battle. Whoever begins and ends a match says so here.
class BattleController {
public:
    static bool IsBattleActive() { return _isActive; }
    static void SetBattleActive(bool active) { _isActive = active; }

private:
    static inline bool _isActive = false;
    BEGINS_ANEW(_isActive)
};
