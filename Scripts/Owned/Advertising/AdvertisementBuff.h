#pragma once
#include "ConfigurationValues.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Time/RunState.h"

// The proposal to watch an advertisement before a battle against bots, and the bonus that it gives: until the game
// ends, who has died counts as one who has watched one.
class AdvertisementBuff {
public:
    static void AdvertisementWatched() { _isBonusActive = true; }
    static bool BonusActive() { return _isBonusActive; }
    static bool NeedToShowProposal() {
        constexpr const char* battles = "BattlesWithoutProposal";
        const int all = ConfigurationValues::GetConfigInt("BattlesToAdvProposal");
        const int now = StoredSettings::Protected().Get(battles, 0);
        const int left = all ? now % all : now;
        if (left != now) StoredSettings::Protected().Set(battles, left);
        return !left;
    }

private:
    static inline bool _isBonusActive = false;
    BEGINS_ANEW(_isBonusActive)
};
