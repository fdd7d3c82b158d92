#pragma once
#include <map>
#include <optional>
#include <set>
#include <vector>

#include "Engine/Time/RunState.h"
#include "GroupMember.h"

// What this game knows of one other player: how the two stand now, what the player has read of him, and what lasts over
// restarts. Whoever has something to note about somebody notes it here. They stand in one way only, and whoever changes
// that says so by `Become`. Who is a friend the services keep.
class Acquaintance {
public:
    enum class Standing {
        Nothing,
        Invited,   // into the player's squad, and has not answered yet
        Silent,    // he didn't answer in time: he was busy, and may come later
        Together,  // in one squad
        // The player has said no to him, left his squad or sent him away, and they haven't been together since
        Parted
    };
    // What the player reads only once of somebody
    enum class News { HostIsFull, HostTakesFriends, HostPlays, GuestCantComeIn, GuestHasUnlikeVersion };

    static Acquaintance& With(const std::string& player);
    static std::vector<std::string> All(Standing standing);  // by their ids

    // --- Many as if they were one
    static Acquaintance& WithStrangers() { return With("strangers"); }  // whom the player may refuse for today
    // Whoever has let this game in: what the player has read of one host he doesn't read of the next
    static Acquaintance& WithHost() { return With("host"); }
    // One address: an account costs nothing, so any number of them may come from there
    static Acquaintance& WithAllFrom(int home) { return With("home " + std::to_string(home)); }

    // --- How they stand
    bool Is(Standing standing) const { return _standing == standing; }
    void Become(Standing standing);
    int Changes() const { return _changes; }  // of the standing, so that whoever waits knows his own

    // --- While they are together: each change of their standing ends it
    GroupMember member;
    double missed = 0;                        // since when nothing is heard of him; 0: he is there
    bool isGone = false, isToldGone = false;  // for so long that the squad shows it, and the player has read so
    bool wasAway = false;                     // and may have missed it when his leader called into battle

    // --- While this game runs, however they stand
    double asked = -1000;        // when the player last saw a question of his
    bool waitsForPlace = false;  // he has come to this machine, and can't be asked in yet
    std::set<News> told;         // what the player has read
    // Of his game, where it is another than this one's; an older game says none
    std::optional<std::string> unlikeVersion;

    // --- What lasts
    bool IsLetIn() const;    // the player has said yes to him, here or by inviting him
    void LetIn() const;      // the services hear of it, too
    void SendOff() const;    // next time the player is asked again
    bool IsRefused() const;  // for today
    void RefuseToday() const;

private:
    static inline std::map<std::string, Acquaintance> _all;
    BEGINS_ANEW(_all)

    std::string _id;
    Standing _standing = Standing::Nothing;
    int _changes = 0;
};
