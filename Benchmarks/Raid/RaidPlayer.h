#pragma once
#include "Benchmarks/Matches/AveragePlayer.h"

// Plays the story as a person of middling skill does: he stays where people are to be rescued, shoots at what carries somebody off before all
// else, goes on when it is over, fetches what heals him, and keeps moving before the ship.
class RaidPlayer : public AveragePlayer {
    Vector3 Goal() const override;
    void Fight(const TargetableObject& nearest) override;
    const TargetableObject& Urgent(const TargetableObject& foe) const;

    DESCRIBE(RaidPlayer, (AveragePlayer), ())
};
