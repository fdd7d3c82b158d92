#pragma once
#include "BaseMatchController.h"

class Waves;

// One player against wave after wave of bots. Each wave that he clears pays at once, and half of the first one a little
// at the end; he may come back a few times, then it is over.
class ArenaController : public BaseMatchController {
public:
    // The player is dead. He may come back for an advertisement, by the word "Replay", or end the match: how often
    // still, of how many times. Where nobody makes the offer he comes back after the usual time.
    static inline HandlerList<int, int> onRespawnOffer;

    static int ScoreAfter(int wave);  // of whoever has felled all robots up to its last one
    static int WaveAt(int score);     // in which he is who has so much

    MatchResult GetMatchResult() const override { return MatchResult::Lose; }  // it never ends before that
    float GetPlayerHappines() const override { return Clamp01(float(TotalExp) / 10); }
    std::vector<Participant> Listed() const override;

private:
    Ref<Waves> _waves;
    int _numRespawns = 0, _maxRespawns = 3;
    int _bestBefore = 0;   // his highest score of other matches
    MatchReward _arrived;  // of what the waves have paid, where the account is kept
    Routine _arrival;      // of the rest

    void Init() override;
    void StartMatch() override;
    void OnKill(const Participant& killer, const Participant& target, const std::string& weapon) override;
    void OnDeath() override;
    void KeepResults(MatchResult result) const override;
    void Pay(MatchResult result) override;
    void PayLastLife();
    void PayWave(int wave);
    Routine Arrive();
    void OnRefused();
    Routine PayRefused();

    DESCRIBE(ArenaController, (BaseMatchController), ())
};
