#pragma once
#include "Engine/Events/HandlerList.h"
#include "Engine/Rooms/RelayPlayer.h"
#include "VirtualPlayer.h"

// The match that this machine's player is in, for those who know no
// modes: menus, crafting, his figure. Each mode answers for its own.
class RunningMatch {
public:
    static inline Ref<RunningMatch> Now;                    // none outside a match
    static bool IsOn() { return Now && Now->IsRunning(); }  // from its start to its end
    static inline HandlerList<> onGathered;                 // all are there, and it begins
    // A player's record in the match. Whoever isn't in its list gets one of his own.
    static std::shared_ptr<VirtualPlayer> RecordOf(const std::shared_ptr<RelayPlayer>& player) {
        const auto record = Now ? Now->Find(std::to_string(player->ActorNumber())) : nullptr;
        return record ? record : VirtualPlayer::Of(player);
    }

    virtual ~RunningMatch() = default;
    virtual bool IsRunning() const = 0;
    // Among those who play; none when he doesn't.
    virtual std::shared_ptr<VirtualPlayer> Find(const std::string& id) const = 0;
    // This machine's player, now.
    virtual bool MayBeHurt() const { return true; }
    virtual bool MayComeBack() const { return true; }  // when he falls out of the map
    virtual bool MayCraft() const { return false; }
    virtual bool MayBuild() const { return true; }  // while he lives
    virtual bool MayPause() const { return true; }  // by Escape
    // How much of what a kill mends of his armor; with all of it nothing could hurt him where foes come in swarms.
    virtual float MendsByKill() const { return 1; }
    // How far it is for him. Modes in which all play from the start to the end answer none of these.
    virtual bool IsGathering() const { return false; }  // others still come, and nothing counts yet
    virtual bool IsArriving() const { return false; }   // he is on his way onto the map
    virtual bool HasPlace() const { return false; }     // it is known, and his result is coming
    virtual bool HasResult() const { return false; }    // he reads it, while others may play on
    virtual bool LooksOn() const { return false; }      // he is out, and sees what the others do
    virtual std::string Winner() const { return ""; }   // the name of somebody else who alone is left; none before
};
