#pragma once
#include "Benchmarks/Matches/AveragePlayer.h"

// Plays the story as a person of middling skill does: he stays where people are to be rescued, shoots at what carries
// somebody off before all else, goes on when it is over, fetches what heals him, and keeps moving before the ship.
class RaidPlayer : public AveragePlayer {
public:
    bool isLate = false;  // fetches only what he badly lacks, and only from near by, until a weapon of his has run dry

    const Vector3& Wanted() const { return _goal; }  // where he goes

private:
    mutable double _tries = 0;  // to fetch something, not before that

    void OnCreated() override;
    const char* Lack() const;
    std::optional<Vector3> Supply() const;
    Vector3 Goal() const override;
    void Fight(const TargetableObject& nearest) override;
    const TargetableObject& Urgent(const TargetableObject& foe) const;

    DESCRIBE(RaidPlayer, (AveragePlayer), ())
};
