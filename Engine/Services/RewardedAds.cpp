/*
 * Tells of a reward and a closing without showing anything.
 */
#include "RewardedAds.h"

#include "Engine/Program/Setting.h"
#include "Engine/Time/Frame.h"

static const Setting<bool> forSale("AdsForSale", true);

bool RewardedAds::IsReady() { return forSale; }

void RewardedAds::Show(Callback<> reward, Callback<> closed) {
    // Whether there is one is settled at the call.
    Frame::Later([reward, closed, watched = IsReady()] {
        if (watched) reward();
        closed();
    });
}
