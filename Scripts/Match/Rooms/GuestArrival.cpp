#include "GuestArrival.h"

#include "AccountController.h"
#include "Acquaintance.h"
#include "ChatController.h"
#include "Crowd.h"
#include "Engine/Data/Localization.h"
#include "Extenders.h"
#include "GameSettings.h"
#include "Garage.h"
#include "GroupInvitations.h"
#include "Messages.h"
#include "SquadWaits.h"
#include "UnlikeVersion.h"
#include "UserData.h"

using GlobalChat::ChatController;
using Notice = GlobalChat::MessageData::Type;
using enum Crowd::News;

static bool IsHost(const std::string& player) { return player == std::to_string(AccountController::HostId); }

void GuestArrival::OnCreated() {
    Scenes::onLoaded.Add({this, [this](const std::string&, Loading) { Begin(); }});
    ChatController::onFriendStatusChanged.Add({this, &GuestArrival::OnStatus});
    ChatController::OnPrivate(Notice::ALREADY_IN_GROUP).Add({this, &GuestArrival::OnRefused});
    ChatController::OnPrivate(Notice::DECLINE_GROUP).Add({this, &GuestArrival::OnRefused});
    ChatController::OnPrivate(Notice::GUEST_ARRIVED).Add({this, &GuestArrival::OnTold});
    ChatController::OnPrivate(Notice::INVITE_TO_GROUP).Add({this, &GuestArrival::OnInvited});
    ChatController::OnPrivate(Notice::DELETE_GROUP_MEMBER).Add({this, &GuestArrival::OnRemoved});
    // The guest's host begins anew, and then the chat knows no more whom he waits for
    ChatController::onDisconnected.Add({this, &GuestArrival::Begin});
    Begin();
}
void GuestArrival::OnStatus(const std::string& user, ChatClient::Presence) {
    if (IsHost(user)) Begin();
}
// There is no place for him, after that match either: he has read how they can play all the same. Whoever only leads
// the host won't do so for ever.
void GuestArrival::OnRefused(const std::string& sender, const GlobalChat::MessageData& answer) {
    if (!IsHost(sender)) return;
    _isHostLed = !answer.message.empty();
    if (!_isHostLed) Crowd::Hosts().told.insert(HostPlays);
}
// What the guest says comes back with the name that the services know. About one without it nobody is asked.
void GuestArrival::OnTold(const std::string& sender, const GlobalChat::MessageData& told) {
    if (sender == ChatController::MyChatId() && told.userNickName.empty()) Begin();
}
void GuestArrival::OnInvited(const std::string& sender, const GlobalChat::MessageData&) {
    if (IsHost(sender)) _isLeftOut = false;
}
void GuestArrival::OnRemoved(const std::string& sender, const GlobalChat::MessageData& data) {
    if (IsHost(sender) && data.message == ChatController::MyChatId()) _isLeftOut = true;
}

void GuestArrival::Begin() {
    _arriving.Stop();
    _expectedUntil = 0;
    if (AccountController::HostId && Garage::IsHere())
        _arriving = Start(Arrive(std::to_string(AccountController::HostId)));
}
// Nobody is told when his host has said no: so whoever may have been refused is promised nothing.
void GuestArrival::TellThatHePlays() {
    if (_isHostLed || AccountController::HostName.empty() || !Crowd::Hosts().told.insert(HostPlays).second) return;
    const char* const text = _isLeftOut ? "squad.hostAway" : "squad.hostPlays";
    Messages::Show(Localization::Text(text, StringExtender::CleanName(AccountController::HostName)), 8);
}
Routine GuestArrival::Arrive(std::string host) {
    const auto isAlone = [] { return GroupController::GetMyState() == GroupMember::State::SOLO; };
    if (isAlone() && !GroupInvitations::HasPartedFrom(host)) _expectedUntil = Time::Real() + SquadWaits::hostsReply;
    bool hasTold = false;  // a host who plays
    _isHostLed = false;
    for (bool isFirst = true;; isFirst = false) {
        co_await RealSeconds(1);
        if (GroupInvitations::HasPartedFrom(host)) co_return;
        if (isFirst && UserData::Name.empty()) Log::Information("The host hears of this guest only when he has a name");
        const Ref<ChatController> chat = ChatController::instance;
        const bool isUnlike = UnlikeVersion::Has(host);  // since he has begun anew
        if (!chat || UserData::Name.empty() || !(isAlone() || isUnlike)) continue;
        if (!chat->FriendIsOnline(host)) {
            chat->WatchFriends({host});
            // The guest has only to say yes
            const bool mayFlyAlong = Time::Real() < Acquaintance::Of(host).asked + SquadWaits::WAIT_GROUP_INVITE;
            if (chat->StatusOf(host) != ChatClient::Presence::Playing || isUnlike || mayFlyAlong) continue;
            // The host's game may answer at once that there is no place for him
            if (std::exchange(hasTold, true)) TellThatHePlays();
            else chat->SendNewPrivateMessage(host, GameSettings::Version().Print(), Notice::GUEST_ARRIVED);
            continue;
        }
        chat->SendNewPrivateMessage(host, GameSettings::Version().Print(), Notice::GUEST_ARRIVED);
        _isLeftOut = true;
        if (isUnlike && GroupController::IsMember(host))
            GroupController::RemoveGroupMemberForAllClients(ChatController::MyChatId());
        _expectedUntil = Time::Real() + SquadWaits::hostsReply;
        co_return;
    }
}
