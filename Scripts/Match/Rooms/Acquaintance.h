#pragma once
#include <map>
#include <optional>
#include <vector>

#include "Engine/Time/RunState.h"
#include "GroupMember.h"

// What this game knows of one other player: how the two stand now, and what lasts over restarts. They stand in one way
// only, and whoever changes that says so by `Become`. Who is a friend the services keep.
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

    static Acquaintance& With(const std::string& player);
    // All of them as if they were one, whom the player may refuse for today
    static Acquaintance& WithStrangers() { return With("strangers"); }
    static std::vector<std::string> All(Standing standing);  // by their ids

    bool Is(Standing standing) const { return _standing == standing; }
    void Become(Standing standing);
    int Changes() const { return _changes; }  // of the standing, so that whoever waits knows his own

    // While they are together
    static constexpr float Patience = 600;  // seconds, for which the place of somebody who isn't heard is kept
    GroupMember member;
    double missed = 0;                        // since when nothing is heard of him; 0: he is there
    bool isGone = false, isToldGone = false;  // for so long that the squad shows it, and the player has read so

    double asked = -1000;  // when the player last saw a question of his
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
