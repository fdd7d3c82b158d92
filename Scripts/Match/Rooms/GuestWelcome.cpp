#include "GuestWelcome.h"

#include "AccountController.h"
#include "Acquaintance.h"
#include "Engine/Data/Localization.h"
#include "Extenders.h"
#include "FriendsController.h"
#include "Garage.h"
#include "GroupInvitations.h"
#include "LastSquad.h"
#include "Messages.h"
#include "SquadWaits.h"
#include "UnlikeVersion.h"
#include "UserData.h"

using GlobalChat::ChatController;
using enum Crowd::News;

void GuestWelcome::OnCreated() {
    ChatController::OnPrivate(Notice::GUEST_ARRIVED).Add({this, &GuestWelcome::OnArrived});
}

static bool IsThere(const std::string& id) {
    return ChatController::instance && ChatController::instance->StatusOf(id) != ChatClient::Presence::Offline;
}
static bool IsInGarage(const std::string& id) {
    return ChatController::instance && ChatController::instance->FriendIsOnline(id);
}

void GuestWelcome::OnArrived(const std::string& id, const Data& data) {
    if (!AccountController::LetsFriendsIn || id == ChatController::MyChatId() || data.userNickName.empty()) return;
    if (!Garage::IsHere()) return AnswerFromAfar(id, data);
    if (UnlikeVersion::HasGuest(id, data.userNickName, data.message, data.home)) return;
    if (UserData::Name.empty()) return void(Start(WelcomeOnceNamed(id, data)));
    if (GroupController::IsMember(id)) return void(Start(TakeBack(id, data.userNickName)));
    if (IsSquadsTurn()) return void(Start(WelcomeAfterSquad(id, data)));
    if (InviteQuestion::RefusesStrangers(id)) {
        GroupController::Answer(id, Notice::DECLINE_GROUP);
        return TellOfGuest(data, GuestCantComeIn, "squad.somebody");
    }
    if (GroupInvitations::HasPartedFrom(id)) return;

    // The guest may leave before the question is answered, or a place is free.
    ChatController::instance->WatchFriends({id});
    Guest guest{id, data, Acquaintance::Of(id).Changes()};
    if (const Closed why = WhyClosed(); why != Closed::No) {
        if (GroupController::MayAnswer(id)) guest.told = why;
        SayWhyClosed(id);
        if (why == Closed::Led) TellOfGuest(data, GuestFindsHimLed, "squad.guestLed");
        else TellOfGuest(data, GuestCantComeIn, "squad.fourth");
        Start(WaitForPlace(guest));
    } else if (Acquaintance::IsLetIn(id) || FriendsSystem::FriendsController::IsOurFriend(id)) Invite(guest);
    else Ask(guest);
}
// The player's game was killed, and in a moment his squad is with him again. Whoever came first would begin another
// one, and they would be out.
bool GuestWelcome::IsSquadsTurn() {
    if (LastSquad::Members().empty() || GroupController::GetMyState() != GroupMember::State::SOLO) return false;
    if (!_squadsTurnEnds) _squadsTurnEnds = Time::Real() + SquadWaits::memory;
    return Time::Real() < _squadsTurnEnds;
}
Routine GuestWelcome::WelcomeAfterSquad(std::string id, Data data) {
    ChatController::instance->WatchFriends({id});
    co_await Until([this] { return !IsSquadsTurn(); });
    if (IsThere(id)) OnArrived(id, data);
}
void GuestWelcome::Invite(const Guest& guest) {
    if (GroupInvitations::CanWelcome(guest.id)) GroupInvitations::WelcomeGuest(guest.id, guest.data.userNickName);
    else Start(WaitForPlace(guest));
}

void GuestWelcome::Ask(const Guest& guest) {
    Object()->Get<InviteQuestion>()->Ask({.player = guest.id,
        .text = Localization::Text("squad.stranger", InviteQuestion::Marked(guest.data.userNickName)),
        .isStillOpen = [id = guest.id] { return GroupInvitations::CanWelcome(id); },
        .onAnswer = {this, [this, guest](InviteQuestion::Answer answer) { OnAnswer(guest, answer); }}});
}
void GuestWelcome::OnAnswer(const Guest& guest, InviteQuestion::Answer answer) {
    if (answer == InviteQuestion::Answer::Silence) return void(Start(WaitForPlace(guest)));
    if (answer == InviteQuestion::Answer::No) {
        Acquaintance::With(guest.id).Become(Acquaintance::Standing::Parted);
        if (InviteQuestion::RefusesStrangers(guest.id)) GroupController::Tell(guest.id, Notice::DECLINE_GROUP);
        return;
    }
    Acquaintance::LetIn(guest.id);
    if (IsInGarage(guest.id)) return Invite(guest);
    const char* const where = IsThere(guest.id) ? "squad.guestPlays" : "squad.guestGone";
    Messages::Show(Localization::Text(where, StringExtender::CleanName(guest.data.userNickName)), 5);
}

// There is no place for him, or the last one is promised to somebody who may still say no, or the player is in another
// one's squad. As soon as he could come it is as if he had just arrived. Whoever was invited by hand since he came
// waits no more, whatever he answers, nor does who has left the garage: his game says when he is back.
Routine GuestWelcome::WaitForPlace(Guest guest) {
    const auto isInvitedSince = [&] { return Acquaintance::Of(guest.id).Changes() != guest.changes; };
    const auto mayCome = [&] { return Garage::IsHere() && GroupInvitations::CanWelcome(guest.id); };
    const auto isToBeTold = [&] { return WhyClosed() != Closed::No && WhyClosed() != guest.told; };
    if (std::exchange(Acquaintance::With(guest.id).waitsForPlace, true)) co_return;
    // He was invited before he came. That may be lost with his former game: when nobody answers it says nothing.
    if (GroupInvitations::IsInvited(guest.id)) {
        co_await Until([&] { return !GroupInvitations::IsInvited(guest.id); });
        const Acquaintance& one = Acquaintance::Of(guest.id);
        if (one.Is(Acquaintance::Standing::Silent)) guest.changes = one.Changes();
    }
    co_await RealSeconds(SquadWaits::found);
    co_await Until([&] { return mayCome() || isToBeTold() || !IsInGarage(guest.id) || isInvitedSince(); });
    Acquaintance::With(guest.id).waitsForPlace = false;
    if (IsInGarage(guest.id) && !isInvitedSince()) OnArrived(guest.id, guest.data);
}

// --- Who can't come in

GuestWelcome::Closed GuestWelcome::WhyClosed() {
    if (GroupInvitations::IsBound()) return Closed::Led;
    const bool isFull = GroupController::IsLeader() && GroupController::Size() >= GroupController::MAX_GROUP_COUNT;
    return isFull ? Closed::Full : Closed::No;
}
// The guest reads it, and by whom the player is led.
void GuestWelcome::SayWhyClosed(const std::string& id) {
    const std::string leader = WhyClosed() == Closed::Led ? GroupController::GetLeaderName() : "";
    GroupController::Answer(id, Notice::ALREADY_IN_GROUP, leader);
}
// His game promises that they can play together as soon as the player is home, unless it hears at once that this isn't
// so. With a full squad they can: once the player is home, both read that they have to press "Battle" at the same time.
// Whoever was refused isn't told so, but promised nothing either.
void GuestWelcome::AnswerFromAfar(const std::string& id, const Data& data) {
    if (GroupController::IsMember(id) || UnlikeVersion::Is(data.message)) return;
    if (InviteQuestion::RefusesStrangers(id)) GroupController::Answer(id, Notice::DECLINE_GROUP);
    else if (GroupInvitations::HasPartedFrom(id)) GroupController::Answer(id, Notice::DELETE_GROUP_MEMBER, id);
    else if (WhyClosed() == Closed::Led) SayWhyClosed(id);
}
// Once, however many have one address.
void GuestWelcome::TellOfGuest(const Data& data, Crowd::News news, const char* text) {
    if (!Crowd::From(data.home).told.insert(news).second) return;
    const std::string guest = StringExtender::CleanName(data.userNickName);
    Messages::Show(Localization::Text(text, guest, GroupController::GetLeaderName()), 6);
}

// --- Who was here before

// An invitation says by whom it is.
Routine GuestWelcome::WelcomeOnceNamed(std::string id, Data data) {
    Log::Information("The guest " + id + " is asked in only when this player has a name");
    ChatController::instance->WatchFriends({id});
    co_await Until([] { return !UserData::Name.empty(); });
    if (IsThere(id)) OnArrived(id, data);
}
// The guest's game was killed and is here again, or knows of no squad any more. It hears of it now, and says whether it
// remembers it.
Routine GuestWelcome::TakeBack(std::string id, std::string name) {
    if (GroupController::IsLeader())
        GroupController::Answer(id, Notice::UPDATE_GROUP, GroupController::GetSerializedGroup());
    co_await RealSeconds(SquadWaits::memory);
    if (!GroupController::IsMember(id)) GroupInvitations::WelcomeGuest(id, name);
}
