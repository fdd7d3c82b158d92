#pragma once
#include "Engine/Describe/Describe.h"
#include "Engine/Events/Callback.h"

// What an advertisement is watched for.
enum class AdViewCategory { DUBLICATE_REWARD_IN_PRIZE = 2, ARENA_RESPAWN = 7, FAST_RESPAWN = 8 };
DESCRIBE_ENUM(AdViewCategory, (DUBLICATE_REWARD_IN_PRIZE, ARENA_RESPAWN, FAST_RESPAWN))

class AdvertisingViewer {
public:
    // Waits a few seconds until an advertisement is ready, and shows it. The end is told in any case, after the success:
    // it was watched, or left early, or there was none, of which the player is told.
    static void PrepareToShow(AdViewCategory category, Callback<> success, Callback<> end = {});
};
