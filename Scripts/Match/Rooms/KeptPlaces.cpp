/*
 * Looks once a second at those who are Together with the player, and asks the chat whether they
 * are heard. The first miss is noted in a member's TimeTogether: after signOfLife he counts as
 * gone, after comeback GroupController gives him up, and being heard before that sets it all back.
 * While the player's own line is bad everybody counts as missed, and _cutOff moves along with the
 * time, which puts off the messages and IsLongGone.
 */
#include "KeptPlaces.h"

#include "AccountController.h"
#include "Acquaintance.h"
#include "ChatController.h"
#include "Engine/Data/Localization.h"
#include "GroupController.h"
#include "LostWay.h"
#include "Messages.h"
#include "RunningMatch.h"
#include "SquadWaits.h"

using Acquaintance::Standing::Together;
using GlobalChat::ChatController;

static bool IsLineGood() { return ChatController::instance && ChatController::instance->IsReady(); }

void KeptPlaces::OnCreated() {
    Start(Watch());
    ChatController::onDisconnected.Add({this, &KeptPlaces::TellThatHeIsCutOff});
}
// A guest hears of his host why nobody can be reached.
void KeptPlaces::TellThatHeIsCutOff() {
    if (GroupController::Size() > 1 && !AccountController::HostId) Messages::Show(LostWay::Why("squad.cutOff"), 6);
}
Routine KeptPlaces::Watch() {
    while (true) {
        co_await RealSeconds(1);
        if (!IsLineGood()) _cutOff = Time::Real();
        for (const std::string& member : Acquaintance::All(Together)) LookFor(member);
    }
}

// A missed of 0 means that he is heard. If he is missed since 100 and the own line was bad until
// 130, the wait for restart runs from 130.
bool KeptPlaces::IsLongGone(const std::string& member) {
    const double missed = Acquaintance::Of(member).together.missed;
    return missed && Time::Real() > std::max(missed, _cutOff) + SquadWaits::restart;
}

void KeptPlaces::LookFor(const std::string& member) {
    if (!Acquaintance::Of(member).Is(Together)) return;  // the squad has just ended
    Acquaintance::TimeTogether& his = Acquaintance::With(member).together;
    if (IsLineGood() && ChatController::instance->StatusOf(member) != ChatClient::Presence::Offline) {
        his.missed = 0;
        // Whoever was away for less than signOfLife was never marked as gone, so the squad needs
        // no update.
        if (!std::exchange(his.isGone, false)) return;
        if (std::exchange(his.isToldGone, false))
            Messages::Show(Localization::Text("squad.again", his.member.nickName), 4);
        return GroupController::onGroupUpdated();
    }
    if (!his.missed) his.missed = Time::Real();
    if (Time::Real() > his.missed + SquadWaits::comeback) return GroupController::GiveUp(member);
    if (Time::Real() < his.missed + SquadWaits::signOfLife) return;
    if (!std::exchange(his.isGone, true)) GroupController::onGroupUpdated();
    Tell(member);
}
// Of the leader LeaderPulse tells. Whoever fights reads it afterwards, and who is cut off himself can't know it.
void KeptPlaces::Tell(const std::string& member) {
    Acquaintance::TimeTogether& his = Acquaintance::With(member).together;
    if (his.isToldGone || member == GroupController::GetLeaderID()) return;
    // isToldGone stays false here, so LookFor tries again each second. Whoever is back before it
    // was told causes no message at all.
    if (RunningMatch::IsOn() || Time::Real() < _cutOff + SquadWaits::signOfLife) return;
    his.isToldGone = true;
    Messages::Show(Localization::Text("squad.gone", his.member.nickName), 6);
}
