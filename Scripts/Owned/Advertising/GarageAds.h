#pragma once
#include "Engine/Text/DateTime.h"
#include "Prize.h"

// What the garage pays for advertisements: one that the player chooses
// to watch, every now and then, and one that is offered to him.
class GarageAds {
public:
    static Prize Reward() { return Read("GarageAdsPrizes"); }  // nothing when the configuration has none
    static TimeSpan Wait();                                    // until the next one may be watched
    static bool IsAvailable() { return Wait() <= TimeSpan(); }
    static void ViewsDone();  // it has been watched

    static Prize Read(const char* key);
    // Gives it and presents it, wherever the player is by now.
    // Money that nobody can be told of waits until somebody can.
    static void Pay(const Prize& prize, CurrencyLogCategory why, int doubles = 0);
};

// The other one. No game waits for it, so it has no period.
class RewardedInterstitialsServerController {
public:
    static Prize Reward() { return GarageAds::Read("RewardedInterstitialAdsPrizes"); }
    static void ViewsDone() { GarageAds::Pay(Reward(), CurrencyLogCategory::AD_REWARDED_INTERSTITIAL); }
};
