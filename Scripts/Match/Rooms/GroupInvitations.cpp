/*
 * Brings players together into a squad by private chat messages, and keeps for each of them an
 * Acquaintance standing that decides what a later message means. An outgoing invitation passes
 * WhyNot, makes the player a leader in Invite and then waits for an acceptance, a refusal or the
 * Lapse timer. An incoming one goes through OnInvite, where it is refused, joined at once or put
 * to the player as an InviteQuestion. Both games run this same code, so what one sends in OnInvite
 * the other reads in OnAccepted, OnNoPlace or OnDeclined, and an empty or filled message text
 * there changes the meaning.
 */
#include "GroupInvitations.h"

#include "AccountController.h"
#include "Acquaintance.h"
#include "Crowd.h"
#include "Engine/Data/Localization.h"
#include "Engine/Routines/LastingWork.h"
#include "Extenders.h"
#include "FriendsController.h"
#include "GameSettings.h"
#include "Garage.h"
#include "InviteQuestion.h"
#include "KeptPlaces.h"
#include "Messages.h"
#include "Refusal.h"
#include "SquadWaits.h"
#include "UnlikeVersion.h"

using GlobalChat::ChatController;
using Notice = GlobalChat::MessageData::Type;
using enum Acquaintance::Standing;
using enum Crowd::News;

static void Say(const char* text, const std::string& name = "") {
    Messages::Show(Localization::Text(text, StringExtender::CleanName(name)), 4);
}

void GroupInvitations::OnCreated() {
    ChatController::OnPrivate(Notice::INVITE_TO_GROUP).Add({this, &GroupInvitations::OnInvite});
    ChatController::OnPrivate(Notice::ACCEPT_GROUP).Add({this, &GroupInvitations::OnAccepted});
    ChatController::OnPrivate(Notice::ALREADY_IN_GROUP).Add({this, &GroupInvitations::OnNoPlace});
    ChatController::OnPrivate(Notice::DECLINE_GROUP).Add({this, &GroupInvitations::OnDeclined});
}

// --- To others

bool GroupInvitations::IsInvited(const std::string& playerId) { return Acquaintance::Of(playerId).Is(Invited); }
bool GroupInvitations::HasPartedFrom(const std::string& playerId) {
    // Parted is set in OnInvite when the player says no. WelcomeGuest asks here first, so a guest
    // he has turned down isn't invited by the game on its own.
    const Acquaintance& one = Acquaintance::Of(playerId);
    return one.Is(Parted) || one.Is(Ended) || InviteQuestion::RefusesToday(playerId);
}

// Nobody can lead him into battle, and he may begin anew.
static bool IsDeserted() { return GroupController::HasLeader() && !GroupController::IsAnybodyThere(); }
bool GroupInvitations::IsBound() {
    // Stricter than IsDeserted: a leader who is merely unheard still binds the player here, until
    // KeptPlaces counts him as long gone. WhyNot lets the player's own invitation through sooner.
    return GroupController::HasLeader() && !(IsDeserted() && KeptPlaces::IsLongGone(GroupController::GetLeaderID()));
}
const char* GroupInvitations::WhyNot(const std::string& playerId) {
    if (playerId == ChatController::MyChatId() || GroupController::IsMember(playerId)) return "squad.together";
    if (IsInvited(playerId)) return "squad.invited";
    if (GroupController::HasLeader() && !IsDeserted()) return "1184";
    if (UnlikeVersion::Has(playerId)) return "squad.unlike";
    // A deserted squad counts as one, because Invite leaves it before anything is sent. Open
    // invitations take up places too: a lone player with two of them gives 1 + 2 = 3, so a third
    // is refused as full.
    const int size = IsDeserted() ? 1 : GroupController::Size();
    if (size + int(Acquaintance::All(Invited).size()) >= GroupController::MAX_GROUP_COUNT) return "squad.full";
    const bool isFriend = FriendsSystem::FriendsController::IsOurFriend(playerId);
    const bool isHere = ChatController::instance && ChatController::instance->FriendIsOnline(playerId);
    return isFriend && !isHere ? "squad.away" : nullptr;
}
void GroupInvitations::SendInviteToGroup(const std::string& playerId, const std::string& name) {
    if (const char* const why = WhyNot(playerId)) return Say(why);
    // When this returns true the open question has dealt with him, and a second invitation must
    // not go out.
    if (GroupController::Instance()->Object()->Get<InviteQuestion>()->AnswerByInviting(playerId)) return;
    Invite(playerId, name);
    Say("1175");
}
void GroupInvitations::WelcomeGuest(const std::string& playerId, const std::string& name) {
    // Unlike SendInviteToGroup this gives no reason when it can't invite, since the player hasn't
    // asked for anything.
    if (HasPartedFrom(playerId) || !CanWelcome(playerId)) return;
    Invite(playerId, name);
    Sounds::Play(Sound::Find("interface/message"));
    Say("squad.guest", name);
}
void GroupInvitations::Invite(const std::string& playerId, const std::string& name) {
    // This has to come first: while the player still has a leader he can't become one himself, and
    // WhyNot has already counted him as alone.
    if (IsDeserted()) GroupController::Leave("");
    Acquaintance& invited = Acquaintance::With(playerId);
    invited.Become(Invited);
    Refusal::Of(playerId).End();  // now the player wants to hear him
    Acquaintance::LetIn(playerId);
    // He must lead before the squad is serialized, as the other game looks up the sender among the
    // members it is told.
    GroupController::BecomeLeader();
    GroupController::Tell(playerId, Notice::INVITE_TO_GROUP, GroupController::GetSerializedGroup());
    GroupController::onGroupUpdated();
    // The count of changes is taken after Become(Invited), so that the invitation's own change
    // isn't mistaken for an answer.
    LastingWork::Start(Lapse(playerId, name, invited.Changes()));
}
Routine GroupInvitations::Lapse(std::string playerId, std::string name, int changes) {
    co_await RealSeconds(SquadWaits::WAIT_GROUP_INVITE);
    // Another count means that he has answered or was invited anew during the wait, and this timer
    // has nothing left to end. Name and id are held by value because the routine outlives its
    // caller.
    if (Acquaintance::Of(playerId).Changes() != changes) co_return;
    EndInvite(playerId, Localization::Text("squad.silent", StringExtender::CleanName(name)));
    // EndInvite has just set Nothing. Silent replaces it, so that a late yes is still let in by
    // OnAccepted and a late no is still shown by OnDeclined.
    Acquaintance::With(playerId).Become(Silent);
}
void GroupInvitations::EndInvite(const std::string& playerId, const std::string& why) {
    // Repeated or unexpected answers stop here, and so neither show a message nor end the squad.
    // The standing is cleared before EndIfAlone, which spares a squad that somebody may still
    // join.
    if (!IsInvited(playerId)) return;
    Acquaintance::With(playerId).Become(Nothing);
    Messages::Show(why, 4);
    GroupController::EndIfAlone();
    GroupController::onGroupUpdated();
}

// --- Their answers

// The others in the squad hear of a newcomer from the leader.
void GroupInvitations::OnAccepted(const std::string& sender, const Data& data) {
    const std::optional<GroupMember> member = GroupMember::Read(data.message, sender, data.userNickName);
    if (sender == ChatController::MyChatId() || GroupController::IsMember(sender) || !member) return;
    // He believes that he is in this squad, so he is told that he is not.
    if (!IsInvited(sender) && !Acquaintance::Of(sender).Is(Silent))
        return GroupController::Answer(sender, Notice::DELETE_GROUP_MEMBER, sender);
    // The leader's name in the text tells the other game that this player is led himself; without
    // text the same notice means that the squad is full.
    if (GroupController::HasLeader())
        return GroupController::Answer(sender, Notice::ALREADY_IN_GROUP, GroupController::GetLeaderName());
    // Late acceptances can overfill the plan. A falls silent, B and C are invited, then all three
    // accept in that order: A and B make the size 3, and C gets this answer.
    if (GroupController::Size() == GroupController::MAX_GROUP_COUNT)
        return GroupController::Answer(sender, Notice::ALREADY_IN_GROUP);
    GroupController::Admit(sender, *member);
}
// Whom he came to by an invitation may say both without having been asked: then there is no place for a guest.
static bool IsAnswerToGuest(const std::string& sender) {
    // Once the player has invited his host, or is in a squad, the same notices have their ordinary
    // meaning.
    return sender == std::to_string(AccountController::HostId) && !GroupInvitations::IsInvited(sender) &&
        GroupController::GetMyState() == GroupMember::State::SOLO;
}
static void HearOfHost(Crowd::News news, const char* text, const GlobalChat::MessageData& answer) {
    // The insertion fails if this kind of news was told before, so a host who repeats himself is
    // shown once for each kind.
    if (!Crowd::Hosts().told.insert(news).second) return;
    const std::string leader = GroupMember().Believable("", answer.message).nickName;  // who leads him, if it says so
    Messages::Show(Localization::Text(text, StringExtender::CleanName(answer.userNickName), leader), 8);
}
void GroupInvitations::OnNoPlace(const std::string& sender, const Data& data) {
    if (IsAnswerToGuest(sender) && !data.message.empty()) return HearOfHost(HostIsLed, "squad.hostLed", data);
    if (IsAnswerToGuest(sender)) return HearOfHost(HostIsFull, "squad.hostFull", data);
    // The player has already joined on his side, but the leader had no place left, so he must
    // leave again. If it isn't his leader, it answers an invitation of his own.
    if (GroupController::HasLeader() && sender == GroupController::GetLeaderID())
        GroupController::Leave(data.message.empty() ? "squad.noPlace" : "1179");
    else EndInvite(sender, Localization::Text("1179", StringExtender::CleanName(data.userNickName)));
}
void GroupInvitations::OnDeclined(const std::string& sender, const Data& data) {
    // GroupFollower sends the same notice when a member can't follow. He keeps his place in the
    // squad, so nothing is ended here.
    if (GroupController::IsLeader() && GroupController::IsMember(sender))  // he was called into battle
        return Say("squad.stays", data.userNickName);
    // He was asked again after the player had read that he may be busy: his no counts as if it were in time.
    if (Acquaintance::Of(sender).Is(Silent) && !GroupController::HasLeader())
        Acquaintance::With(sender).Become(Invited);
    if (IsAnswerToGuest(sender)) return HearOfHost(HostTakesFriends, "squad.hostFriends", data);
    if (IsInvited(sender) && !data.message.empty()) {  // his game did, which is of another version
        EndInvite(sender, "");
        return UnlikeVersion::Tell(data.userNickName, data.message);
    }
    EndInvite(sender, Localization::Text("squad.declined", StringExtender::CleanName(data.userNickName)));
}

// --- To the player

void GroupInvitations::OnInvite(const std::string& sender, const Data& data) {
    const std::optional<GroupController::Squad> squad = GroupController::ReadGroup(sender, data);
    const Ref<InviteQuestion> question = Object()->Get<InviteQuestion>();
    if (sender == ChatController::MyChatId() || !squad || squad->size() == GroupController::MAX_GROUP_COUNT) return;
    const bool mayAsk = question->MayComeFrom(sender);
    if (const GroupMember& leader = squad->at(sender); UnlikeVersion::Is(leader.version)) {
        if (mayAsk && Garage::IsHere()) {
            Acquaintance::With(sender).asked = Time::Real();
            UnlikeVersion::TellOf(sender, leader.nickName, leader.version, data.home);
        }
        // The version in the text sets this refusal apart from a player's own no, which is sent
        // without text.
        return GroupController::Answer(sender, Notice::DECLINE_GROUP, GameSettings::Version().Print());
    }
    if (!mayAsk) return;
    const int mine = GroupController::Size(), his = int(squad->size());
    if (IsInvited(sender) && std::min(mine, his) == 1) {  // both want it: who has others leads
        // Both games must come to opposite results here. With equal sizes the smaller id leads,
        // compared as text: between "17" and "5" it is "17", so "5" joins and "17" invites again.
        // Otherwise the one who is alone joins the one with company.
        if (mine == his ? sender < ChatController::MyChatId() : mine < his) return Join(sender, *squad);
        // While he was asked about the player his game didn't listen. Now it does, and he comes.
        return GroupController::Answer(sender, Notice::INVITE_TO_GROUP, GroupController::GetSerializedGroup());
    }
    // Not bound by his own invitation: of three who ask each other in a ring each would read that the next has a squad.
    const auto isFree = [] { return !GroupController::IsAnybodyThere(); };
    if (!isFree()) return GroupController::Answer(sender, Notice::ALREADY_IN_GROUP);
    // The answer may come much later, so the squad is copied and everything that may have changed
    // is looked at again: whether they are together already, and whether the player is still free.
    const auto answer = [=, this, squad = *squad, came = Time::Real()](InviteQuestion::Answer given) {
        if (GroupController::IsMember(sender)) return;  // meanwhile they have come together
        const bool wants = given == InviteQuestion::Answer::Yes;
        if (wants && isFree()) return Join(sender, squad);
        if (wants && CanSendInvite(sender)) return Invite(sender, squad.at(sender).nickName);  // who has others leads
        if (wants || given == InviteQuestion::Answer::Silence) {
            // Else the leader knows by himself when to wait no longer
            const bool isAwaited = Time::Real() < came + SquadWaits::WAIT_GROUP_INVITE;
            if (isAwaited && !isFree()) GroupController::Answer(sender, Notice::ALREADY_IN_GROUP);
            return;
        }
        // Only a spoken no gets this far; silence leaves his standing as it was.
        Acquaintance::With(sender).Become(Parted);
        GroupController::Tell(sender, Notice::DECLINE_GROUP);
    };
    question->Ask({.player = sender,
        .text = Localization::Text("1174", InviteQuestion::Marked(squad->at(sender).nickName)),
        .seconds = SquadWaits::question,
        .isStillOpen = isFree,
        .onAnswer = {this, answer}});
}
void GroupInvitations::Join(const std::string& leader, const GroupController::Squad& squad) {
    Acquaintance::With(leader).asked = -1000;  // they may come together again
    Crowd::Strangers().asked = -1000;          // and the next one may ask at once
    GroupController::Join(leader, squad);
}
