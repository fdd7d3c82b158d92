#pragma once
#include <vector>

#include "CurrencyType.h"
#include "Engine/Events/HandlerList.h"
#include "Engine/Log/Log.h"
#include "MatchResult.h"

enum class GameMode : int16_t;
enum class PrizeType : uint8_t;

// What this machine's player has done, and what became of it. Each deed is told once, when it is true, with its facts.
// Whoever wants to know of one kind hears that kind only:
//
//     Deeds::Hear<Deeds::Killed>({this, &Quest::Count});  // void Count(const Deeds::Killed& deed)
//
// Everything that a deed speaks of has changed by then, so what it doesn't say can be asked of others. A listener that
// fails is logged; it keeps neither the others from hearing nor the game from going on.
class Deeds {
public:
    // --- Matches
    // One that counts either ends or is given up. The practice doesn't count, nor does the wait for other players.
    struct Match {
        GameMode mode{};
        std::string map;
        int kills = 0;
        int wave = 0, score = 0;            // 0 where there are none; the last wave that has come, from 1
        int place = 0, playersOnStart = 0;  // the same
        int coins = 0, experience = 0;      // that it has brought him
        float seconds = 0;                  // of play
    };
    struct MatchStarted {  // or the wait for the others
        GameMode mode;
        std::string map;
        bool isInSquad = false;
    };
    struct MatchEnded : Match {  // for the player: on the island others may still fight
        MatchResult result;
    };
    struct MatchGivenUp : Match {};  // he has left it while he could still win or lose

    struct WaveCleared {  // its reward is his, however the match goes on
        GameMode mode;
        int wave, score;
    };
    struct Killed {
        std::string name;  // of the victim
        bool isBot;
        std::string weapon;
        bool isHeadShot;
        float distance;  // meters
        int kills;       // in this match, with this one
    };
    struct Died {
        int deaths;  // in this match, with this one
    };

    // --- On the island. Things are named as in the tables.
    struct Crafted {
        std::string item;
    };
    struct Built {
        std::string block;
    };
    struct Broken {  // for what it is made of
        std::string thing;
    };

    // --- What the player owns
    struct Bought {
        std::string item;  // empty when it was money
        int price;
        CurrencyType currency;
        CurrencyLogCategory cause;  // UPGRADE: a level of what he has
    };
    struct Given {
        PrizeType type;
        std::string item;  // the same
        int count;
        CurrencyLogCategory cause;
    };
    struct Upgraded {
        std::string item;
        int level;  // that it has now
    };
    struct Used {
        std::string item;  // a medkit, a grenade
    };
    struct LevelReached {
        int level;
    };
    struct MarathonPrizeTaken {
        int day;  // from 1
    };

    template <class Deed>
    static void Tell(const Deed& deed) {
        for (const Handler<const Deed&>& listener : std::vector(Listeners<Deed>()))
            Guard("somebody who hears of deeds", [&] { listener(deed); });
    }
    template <class Deed>
    static void Hear(const Handler<const Deed&>& listener) {
        std::erase_if(Listeners<Deed>(), [](const auto& one) { return one.IsSilent(); });
        Listeners<Deed>().push_back(listener);
    }

    // For whoever is no object and hears from the start of the program on:
    //     static const Deeds::Listener<Deeds::Killed> kills(&CountKill);
    template <class Deed>
    struct Listener {
        Listener(const Handler<const Deed&>& listener) { Hear<Deed>(listener); }
    };

private:
    template <class Deed>
    static std::vector<Handler<const Deed&>>& Listeners() {
        // Some begin to hear before main; each ends with its run: see RunState.
        static auto& listeners = *new std::vector<Handler<const Deed&>>;
        return listeners;
    }
};
