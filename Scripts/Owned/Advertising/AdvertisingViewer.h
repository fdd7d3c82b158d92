#pragma once
#include "Engine/Describe/Describe.h"
#include "Engine/Events/Callback.h"

// What an advertisement is watched for, or where it comes by itself. Those who count them know the numbers.
enum class AdViewCategory {
    MULTIPLE_BATTLE_REWARD = 1,
    DUBLICATE_REWARD_IN_PRIZE,
    SKIPPABLE,
    SWITCH_MISSION = 5,
    ARENA_RESPAWN = 7,
    FAST_RESPAWN,
    FREE_CURRENCY,
    FIVE_DAYS_WITHOUT_DONATE,
    TEST_ARMOR_BY_ADS,
    TEST_GUN_BY_ADS,
    UNKNOWN,
    MATCH_START,
    AD_REWARDED_INTERSTITIAL
};
DESCRIBE_ENUM(AdViewCategory,
    (MULTIPLE_BATTLE_REWARD, DUBLICATE_REWARD_IN_PRIZE, SKIPPABLE, SWITCH_MISSION, ARENA_RESPAWN, FAST_RESPAWN,
        FREE_CURRENCY, FIVE_DAYS_WITHOUT_DONATE, TEST_ARMOR_BY_ADS, TEST_GUN_BY_ADS, UNKNOWN, MATCH_START,
        AD_REWARDED_INTERSTITIAL))

// Shows the player an advertisement, for whoever has a reason.
class AdvertisingViewer {
public:
    static void StartInit();  // fetches the first ones, so that they are ready when they are wanted
    // Waits a few seconds until an advertisement is ready, and shows it. The end is told in any case, after the
    // success: also when he left early, there was none (of which he is told), or he is watching another one.
    static void PrepareToShow(AdViewCategory category, Callback<> success, Callback<> end = {});
    // One that he may skip, on his way from one screen to the next. The way goes on in any case, once.
    static void ShowSkipping(Callback<> goOn);

private:
    static inline bool _isWatching = false;
    BEGINS_ANEW(_isWatching)
};
