#include "LeaderPulse.h"

#include "ChatController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Rooms/RoomLine.h"
#include "GroupController.h"
#include "Messages.h"
#include "RunningMatch.h"

using GlobalChat::ChatController;
using Notice = GlobalChat::MessageData::Type;

void LeaderPulse::OnCreated() {
    ChatController::OnPrivate(Notice::LEADER_IS_THERE).Add({this, [this](const std::string& sender, const GlobalChat::MessageData&) {
                                                                if (sender == GroupController::GetLeaderID()) _last = Time::Real();
                                                            }});
    Start(Beat());
}
Routine LeaderPulse::Beat() {
    constexpr float pause = 2;
    while (true) {
        co_await RealSeconds(pause);
        if (!ChatController::instance) continue;
        for (const std::string& follower : GroupController::GetIdsForRelay()) ChatController::instance->SendNewPrivateMessage(follower, "", Notice::LEADER_IS_THERE);
    }
}

void LeaderPulse::OnFrame() {
    constexpr double patience = 10;
    if (!GroupController::HasLeader()) _last = Time::Real();
    SetHeard(Time::Real() < _last + patience);
}
// Whoever fights reads nothing of it: he can't do anything about it now. Nor does who knows that his host has ended all.
void LeaderPulse::SetHeard(bool heard) {
    if (std::exchange(_isHeard, heard) == heard) return;
    if (GroupController::HasLeader() && !RunningMatch::IsOn() && !RoomLine::HasHostEnded())
        Messages::Show(Localization::Text(heard ? "squad.heard" : "squad.unheard", GroupController::GetLeaderName()), 6);
    GroupController::onGroupUpdated();
}
