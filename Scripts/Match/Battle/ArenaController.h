#pragma once
#include "BaseMatchController.h"

class Waves;

// One player against wave after wave of bots. Each wave that he clears gives experience, and half of the first one a little; he may come back a
// few times, then it is over.
class ArenaController : public BaseMatchController {
public:
    // The player is dead. He may come back for an advertisement, by the word "Replay", or end the match: how often still, of how many times.
    // Where nobody makes the offer he comes back after the usual time.
    static inline HandlerList<int, int> onRespawnOffer;

    static int ScoreAfter(int wave);  // of whoever has felled all robots up to its last one

    MatchResult GetMatchResult() const override { return MatchResult::Lose; }  // it never ends before that
    float GetPlayerHappines() const override { return Clamp01(float(TotalExp) / 10); }
    std::vector<Participant> Listed() const override;

private:
    Ref<Waves> _waves;
    int _numRespawns = 0, _maxRespawns = 3;

    void Init() override;
    void StartMatch() override;
    void OnKill(const Participant& killer, const Participant& target, const std::string& weapon) override;
    void OnDeath() override;
    void Pay(MatchResult result) override;

    DESCRIBE(ArenaController, (BaseMatchController), ())
};
