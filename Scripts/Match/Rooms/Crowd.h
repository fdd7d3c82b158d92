#pragma once
#include <map>
#include <set>
#include <string>

#include "Engine/Time/RunState.h"

// What counts once for many other players, while this game runs: what the player has heard of one of them he doesn't
// hear of the next. What concerns only one of them stands in his Acquaintance.
class Crowd {
public:
    // What the player reads only once
    enum class News {
        HostIsFull,
        HostIsLed,
        HostTakesFriends,
        HostPlays,
        GuestCantComeIn,
        GuestFindsHimLed,
        GuestHasUnlikeVersion
    };

    static Crowd& Strangers() { return _all["strangers"]; }
    static Crowd& Hosts() { return _all["hosts"]; }  // whoever has let this game in
    // One address: an account costs nothing, so any number of them may come from there
    static Crowd& From(int home) { return _all["home " + std::to_string(home)]; }

    double asked = -1000;  // when the player last saw a question of one of them
    std::set<News> told;   // what he has read

private:
    static inline std::map<std::string, Crowd> _all;
    BEGINS_ANEW(_all)
};
