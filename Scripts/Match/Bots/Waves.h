#pragma once
#include "BaseMatchController.h"

// Who comes in waves, how many, when, and from where.
struct WavePlan {
    struct Wave {
        std::vector<std::string> kinds;  // by their keys in the table of bots; chance chooses each one
        int bots = 0;
    };
    std::vector<Wave> waves;  // later ones are like the last
    int atOnce = 1;           // so many begin a wave
    float between = 5;        // seconds until each further one
    int fewest = 0;           // further ones don't wait while fewer than these live
    float rest = 5;           // seconds from the fall of the last one to the next wave
    // So many of each wave, the last ones, find the player wherever he is; so does who comes when no more are there.
    int hunters = 0;
    std::string from = "Spawn_Bot";  // points of the map
};

// Brings bots into the match on its object, wave after wave, by a plan.
// None of them comes back; when all of a wave have fallen, the next begins.
class Waves : public Component {
public:
    using Participant = BaseMatchController::Participant;

    // For screens: which wave it is, from 1, and how many of it are left.
    static inline HandlerList<int> onWave, onEnemies;
    HandlerList<int> onCleared;  // which one; for the match, before the next begins

    void Begin(const WavePlan& plan);
    int Current() const { return _current; }
    int EnemiesLeft() const { return _left; }
    // Who killed whom how often: those who were there before the first wave, and all bots of a kind as one.
    const std::vector<Participant>& ByKind() const { return _byKind; }

private:
    WavePlan _plan;
    Ref<BaseMatchController> _match;
    std::vector<Participant> _bots;  // those who live now
    std::vector<Participant> _byKind;
    int _current = 0, _left = 0, _toCome = 0;  // bots of this wave: that aren't dead, that aren't there yet

    void GiveAir();
    Routine Run();
    void Bring(const WavePlan::Wave& wave);
    void HuntWhenFew() const;
    void OnBotDie(const Participant& bot);
    void OnKill(const Participant& killer, const Participant& target, const std::string& weapon);
    Participant KindOf(const Participant& bot);

    DESCRIBE(Waves, (Component), (Current, EnemiesLeft))
};
