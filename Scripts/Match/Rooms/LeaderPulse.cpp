#include "LeaderPulse.h"

#include "ChatController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Rooms/RoomLine.h"
#include "GroupController.h"
#include "Messages.h"
#include "RunningMatch.h"
#include "SquadWaits.h"

using GlobalChat::ChatController;
using Notice = GlobalChat::MessageData::Type;

void LeaderPulse::OnCreated() {
    ChatController::OnPrivate(Notice::LEADER_IS_THERE).Add({this, &LeaderPulse::OnPulse});
    ChatController::onDisconnected.Add({this, [this] { _isMissed = true; }});  // he reads elsewhere why
    Start(Beat());
    Start(TellOfSilence());
}
void LeaderPulse::OnPulse(const std::string& sender, const GlobalChat::MessageData&) {
    if (sender == ChatController::MyChatId()) _returned = Time::Real();
    if (sender != GroupController::GetLeaderID()) return;
    _last = Time::Real();
    if (_isHeard) _isMissed = false;  // back so soon that there is nothing to tell
}
Routine LeaderPulse::Beat() {
    while (true) {
        co_await RealSeconds(SquadWaits::nextPulse);
        for (const std::string& follower : GroupController::GetIdsForRelay())
            GroupController::Tell(follower, Notice::LEADER_IS_THERE);
    }
}

void LeaderPulse::OnFrame() {
    if (RoomLine::HasHostEnded()) _isMissed = true;  // he reads that, and no more until all are back
    if (!GroupController::HasLeader()) {
        _last = Time::Real();
        _isMissed = false;
    }
    SetHeard(Time::Real() < _last + SquadWaits::missingPulse);
}
void LeaderPulse::SetHeard(bool heard) {
    if (std::exchange(_isHeard, heard) == heard) return;
    if (heard && std::exchange(_isMissed, false) && !RunningMatch::IsOn())
        Messages::Show(Localization::Text("squad.heard", GroupController::GetLeaderName()), 6);
    GroupController::onGroupUpdated();
}
// Is it the leader, or the player's own line? What this game says to him comes back only over one that lives. Whoever
// fights reads nothing of it: he can't do anything about it now.
Routine LeaderPulse::TellOfSilence() {
    while (true) {
        co_await Until([this] { return !_isHeard && !_isMissed && !RunningMatch::IsOn(); });
        const double asked = Time::Real();
        GroupController::Tell(GroupController::GetLeaderID(), Notice::LEADER_IS_THERE);
        co_await RealSeconds(SquadWaits::echo);
        if (_isHeard || _returned < asked || RunningMatch::IsOn()) continue;
        _isMissed = true;
        Messages::Show(Localization::Text("squad.unheard", GroupController::GetLeaderName()), 6);
    }
}
