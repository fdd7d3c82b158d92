#pragma once
#include "Engine/Events/Callback.h"

// Advertisements that one watches to the end for a reward. Nobody sells any here, so that each is over at once and the reward is granted;
// with --set AdsForSale=0 there never is one. Answers come in a later frame.
class RewardedAds {
public:
    static bool IsReady();
    static void Show(Callback<> reward, Callback<> closed);  // closed is told in any case, and last
};
