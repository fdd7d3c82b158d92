#pragma once
#include "Engine/Routines/Routine.h"
#include "Engine/Time/RunState.h"

// Says when a banner is on the screen: below the result of a match and in the chat that everybody reads, never over
// other menus and never in the next scene. Whether there are any in this run is decided as soon as there are
// advertisements; a purchase ends them.
class AdsBannerDisplayer {
public:
    static void Init();
    static void ShowBanner() { _isWanted = true; }  // within a second, for players who get any
    static void HideBanner();                       // at once

private:
    static inline bool _isOn = false, _isWanted = false;
    BEGINS_ANEW(_isOn, _isWanted)

    static bool NeedShowBanners();
    static void FollowMenus();
    static Routine ObserveBanner();
};
