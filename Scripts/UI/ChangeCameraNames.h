#pragma once
#include "Engine/Time/RunState.h"

// The names over the heads of other players.
class ChangeCameraNames {
public:
    static void ActiveOnGUINames(bool shown) { _areShown = shown; }
    static bool AreShown() { return _areShown; }

private:
    static inline bool _areShown = true;
    BEGINS_ANEW(_areShown)
};
