#pragma once
#include "BaseMatchController.h"

// One player against wave after wave of bots. Each wave that he clears gives experience; he may come back a few times, then it is over.
class ArenaController : public BaseMatchController {
public:
    int Score() const { return _score; }
    int CurrentWave() const { return _currentWave; }        // from 1
    int EnemiesLeft() const { return _displayedBotCount; }  // of this wave

    // For screens: the new value of each.
    static inline HandlerList<int> onScore, onWave, onEnemies;
    // The player is dead. He may come back for an advertisement, by the word "Replay", or end the match: how often still, of how many times.
    // Where nobody makes the offer he comes back after the usual time.
    static inline HandlerList<int, int> onRespawnOffer;

    MatchResult GetMatchResult() const override { return MatchResult::Lose; }  // it never ends before that
    float GetPlayerHappines() const override { return Clamp01(float(TotalExp) / 10); }
    std::vector<Participant> Listed() const override { return _kinds; }

private:
    static constexpr float SPAWN_TIME = 5;  // seconds, between bots and between waves
    static constexpr int FIRST_BOTS = 4, BOTS_PER_WAVE = 15, LAST_BOTS = 3;

    int _displayedBotCount = 0, _score = 0, _currentWave = 0;
    int _numRespawns = 0, _maxRespawns = 3;
    std::vector<std::string> _possibleBots;
    std::vector<Participant> _kinds;  // the player, and all bots of a kind as one: who killed whom how often
    int _toCome = 0;                  // bots of this wave that aren't there yet
    bool _lastBots = false;           // all others of the wave have come

    int BotCount() const { return int(_active.size()) - 1; }
    void StartMatch() override;
    void ResetMatch() override;
    void OnKill(const Participant& killer, const Participant& target, const std::string& weapon) override;
    void OnDeath() override;
    void OnBotDie(const Participant& bot) override;
    Participant KindOf(const Participant& bot);
    void ShowFinishPanel(MatchResult result) override;
    Routine StartNewWave(float delay);
    Routine TimedSpawner();
    void AddOne();
    void HuntWhenFew() const;

    DESCRIBE(ArenaController, (BaseMatchController), (Score, CurrentWave, EnemiesLeft))
};
