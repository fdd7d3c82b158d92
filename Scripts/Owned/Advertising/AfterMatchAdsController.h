#pragma once
#include "Engine/Events/Callback.h"
#include "MatchReward.h"

// Which advertisements there are after a match: one that raises the
// reward, if the player wants to, and now and then one on his way out.
class AfterMatchAdsController {
public:
    // On the way into the next match or home. It goes on once, after the advertisement or at once.
    static void Show(Callback<> goOn);

    // For the screen of the result.
    static void BeginResult(const MatchReward& reward);
    static bool MayMultiply() { return _isGoodReward && !_isMultiplied; }
    static void SetMultiplied();    // one has been watched for it
    static bool ShowAdsReminder();  // whoever leaves now should hear first that the reward could be raised

private:
    static inline int _views = 0;  // ways out in this run
    static inline bool _isMultiplied = false, _isGoodReward = false;
    BEGINS_ANEW(_views, _isMultiplied, _isGoodReward)

    static bool CheckSkippingAds();
    static bool CanShowRewardedAd();
};

// The same on the way into a battle royale.
class BeforeMatchAdsController {
public:
    static void Show(Callback<> goOn);
};
