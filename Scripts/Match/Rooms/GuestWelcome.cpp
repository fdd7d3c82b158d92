#include "GuestWelcome.h"

#include "AccountController.h"
#include "Acquaintance.h"
#include "Engine/Data/Localization.h"
#include "Extenders.h"
#include "FriendsController.h"
#include "Garage.h"
#include "GroupInvitations.h"
#include "InviteQuestion.h"
#include "Messages.h"
#include "SquadWaits.h"
#include "UnlikeVersion.h"
#include "UserData.h"

using GlobalChat::ChatController;
using enum Acquaintance::News;

void GuestWelcome::OnCreated() {
    ChatController::OnPrivate(Notice::GUEST_ARRIVED).Add({this, &GuestWelcome::OnArrived});
}

static bool IsThere(const std::string& guest) {
    return ChatController::instance && ChatController::instance->StatusOf(guest) != ChatClient::Presence::Offline;
}
static bool IsFull(size_t promised = 0) {
    return GroupController::IsLeader() && GroupController::Size() + int(promised) >= GroupController::MAX_GROUP_COUNT;
}
// The last place is, to somebody who hasn't answered yet.
static bool IsPromised() { return IsFull(Acquaintance::All(Acquaintance::Standing::Invited).size()); }
void GuestWelcome::OnArrived(const std::string& guest, const Data& data) {
    if (!AccountController::LetsFriendsIn || guest == ChatController::MyChatId() || data.userNickName.empty()) return;
    if (UnlikeVersion::HasGuest(guest, data.userNickName, data.message, data.home)) return;
    if (UserData::Name.empty()) return void(Start(WelcomeOnceNamed(guest, data)));
    if (GroupController::IsMember(guest)) return void(Start(TakeBack(guest, data.userNickName)));
    if (InviteQuestion::RefusesStrangers(guest)) return TellBoth(guest, data, Notice::DECLINE_GROUP, "squad.somebody");
    if (GroupInvitations::HasPartedFrom(guest)) return;
    // He may leave before the question is answered, or a place is free
    ChatController::instance->WatchFriends({guest});
    const auto wait = [this, guest, data, changes = Acquaintance::With(guest).Changes()] {
        Start(WaitForPlace(guest, data, changes));
    };
    if (IsFull()) {
        TellBoth(guest, data, Notice::ALREADY_IN_GROUP, "squad.fourth");
        return wait();
    }
    const auto welcome = [wait, guest, name = data.userNickName] {
        IsPromised() ? wait() : GroupInvitations::WelcomeGuest(guest, name);
    };
    if (Acquaintance::With(guest).IsLetIn() || FriendsSystem::FriendsController::IsOurFriend(guest)) return welcome();
    const auto answer = [guest, wait, welcome, name = data.userNickName](InviteQuestion::Answer given) {
        if (given == InviteQuestion::Answer::Silence) return wait();
        if (given != InviteQuestion::Answer::Yes) {
            Acquaintance::With(guest).Become(Acquaintance::Standing::Parted);
            if (InviteQuestion::RefusesStrangers(guest)) GroupController::Tell(guest, Notice::DECLINE_GROUP);
            return;
        }
        Acquaintance::With(guest).LetIn();
        if (IsThere(guest)) welcome();
        else Messages::Show(Localization::Text("squad.guestGone", StringExtender::CleanName(name)), 5);
    };
    Object()->Get<InviteQuestion>()->Ask({.player = guest,
        .text = Localization::Text("squad.stranger", InviteQuestion::Marked(data.userNickName)),
        .isStillOpen = [guest] { return GroupInvitations::CanSendInvite(guest); },
        .onAnswer = {this, answer}});
}
// When the player could have been asked about him, or had him invited, there was none, or the last one was promised to
// somebody else, who may still say no. Whoever was invited by hand since he came waits no more, whatever he answers.
Routine GuestWelcome::WaitForPlace(std::string guest, Data data, int changes) {
    const bool isTold = IsFull();  // that there is none
    const auto isInvitedSince = [guest, changes] { return Acquaintance::With(guest).Changes() != changes; };
    const auto mayCome = [guest] { return Garage::IsHere() && GroupInvitations::CanSendInvite(guest); };
    if (std::exchange(Acquaintance::With(guest).waitsForPlace, true)) co_return;
    co_await RealSeconds(SquadWaits::found);
    co_await Until([=] { return mayCome() || (IsFull() && !isTold) || !IsThere(guest) || isInvitedSince(); });
    Acquaintance::With(guest).waitsForPlace = false;
    if (IsThere(guest) && !isInvitedSince()) OnArrived(guest, data);
}
// He can't be asked in. He reads why, and the player once that somebody is there, however many come from one address.
void GuestWelcome::TellBoth(const std::string& guest, const Data& data, Notice answer, const char* text) {
    GroupController::Answer(guest, answer);
    if (Acquaintance::WithAllFrom(data.home).told.insert(GuestCantComeIn).second)
        Messages::Show(Localization::Text(text, StringExtender::CleanName(data.userNickName)), 6);
}
// An invitation says by whom it is.
Routine GuestWelcome::WelcomeOnceNamed(std::string guest, Data data) {
    ChatController::instance->WatchFriends({guest});
    co_await Until([] { return !UserData::Name.empty(); });
    if (IsThere(guest)) OnArrived(guest, data);
}
// His game was killed and is here again. In a moment it hears of the squad, and says whether it remembers it.
Routine GuestWelcome::TakeBack(std::string guest, std::string name) {
    co_await RealSeconds(SquadWaits::memory);
    if (!GroupController::IsMember(guest)) GroupInvitations::WelcomeGuest(guest, name);
}
