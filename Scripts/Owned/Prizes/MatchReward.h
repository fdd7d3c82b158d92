#pragma once
#include "Engine/Describe/Describe.h"

// What a match brings. Whoever ends one gives it at once: then it
// is the player's, whatever happens to the game before he sees it.
struct MatchReward {
    int Experience = 0, Coins = 0;

    void Give() const;
    MatchReward ExtraFor(float factor) const;  // what is missing to so many times as much, rounded up

    DESCRIBE(MatchReward, (), (Experience, Coins))
};
