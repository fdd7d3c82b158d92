#pragma once
#include <map>
#include <optional>
#include <vector>

#include "Engine/Time/RunState.h"
#include "GroupMember.h"

// What this game knows of one other player: how the two stand now, and what lasts over restarts. Whoever has something
// to note about somebody notes it here. They stand in one way only, and whoever changes that says so by `Become`. Who
// is a friend the services keep, and what counts once for many the Crowd.
class Acquaintance {
public:
    enum class Standing {
        Nothing,
        Invited,   // into the player's squad, and has not answered yet
        Silent,    // he didn't answer in time: he was busy, and may come later
        Together,  // in one squad
        // The player has said no to him, left his squad or sent him away, and they haven't been together since
        Parted,
        // The player has ended the squad that he led, which refuses nobody. Once one of the two has been away since,
        // the other one comes as if for the first time
        Ended
    };

    static const Acquaintance& Of(const std::string& player);  // as it is; whoever is new has an empty one
    static Acquaintance& With(const std::string& player) { return _all[player]; }  // to note something
    static std::vector<std::string> All(Standing standing);                        // by their ids

    // --- How they stand
    bool Is(Standing standing) const { return _standing == standing; }
    void Become(Standing standing);
    int Changes() const { return _changes; }  // of the standing, so that whoever waits knows his own
    double answered = -1000;                  // when this game last answered his, since they stand so

    // --- While they are together: each change of their standing ends it
    struct TimeTogether {
        GroupMember member;
        double missed = 0;                        // since when nothing is heard of him; 0: he is there
        bool isGone = false, isToldGone = false;  // for so long that the squad shows it, and the player has read so
        bool wasAway = false;                     // and may have missed it when his leader called into battle
    };
    TimeTogether together;

    // --- While this game runs, however they stand
    double asked = -1000;        // when the player last saw a question of his
    bool waitsForPlace = false;  // he has come to this machine, and can't be asked in yet
    // Of his game, where it is another than this one's; an older game says none
    std::optional<std::string> unlikeVersion;

    // --- What lasts
    static bool IsLetIn(const std::string& player);  // the player has said yes to him, here or by inviting him
    static void LetIn(const std::string& player);    // the services hear of it, too
    static void SendOff(const std::string& player);  // next time the player is asked again

private:
    static inline std::map<std::string, Acquaintance> _all;
    BEGINS_ANEW(_all)

    Standing _standing = Standing::Nothing;
    int _changes = 0;
};
