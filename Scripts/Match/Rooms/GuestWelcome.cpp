#include "GuestWelcome.h"

#include "AccountController.h"
#include "Dal/DAL/Api/FriendsAPI.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Extenders.h"
#include "FriendsController.h"
#include "GroupController.h"
#include "InviteQuestion.h"
#include "Messages.h"
#include "UserData.h"

using GlobalChat::ChatController;

void GuestWelcome::OnCreated() { ChatController::OnPrivate(GlobalChat::MessageData::Type::GUEST_ARRIVED).Add({this, &GuestWelcome::OnArrived}); }

static std::string Kept(const std::string& player) { return "LetIn_" + player; }
bool GuestWelcome::HasLetIn(const std::string& player) { return StoredSettings::Account().Get(Kept(player), false); }
void GuestWelcome::LetIn(const std::string& player) {
    if (!HasLetIn(player)) StoredSettings::Account().Set(Kept(player), true);
    if (AccountController::LetsFriendsIn) DAL::Common::FriendsAPI::LetIn(std::atoll(player.c_str()));
}
void GuestWelcome::SendOff(const std::string& player) { StoredSettings::Account().Delete(Kept(player)); }

static bool IsThere(const std::string& guest) { return ChatController::instance && ChatController::instance->StatusOf(guest) != ChatClient::Presence::Offline; }
void GuestWelcome::OnArrived(const std::string& guest, const GlobalChat::MessageData& data) {
    if (!AccountController::LetsFriendsIn || guest == ChatController::MyChatId() || GroupController::HasPartedFrom(guest)) return;
    if (UserData::Name.empty()) return void(Start(WelcomeOnceNamed(guest, data)));
    if (GroupController::IsMember(guest)) return void(Start(TakeBack(guest, data.userNickName)));
    const auto welcome = [guest, name = data.userNickName] { GroupController::WelcomeGuest(guest, name); };
    if (HasLetIn(guest) || FriendsSystem::FriendsController::IsOurFriend(guest)) return welcome();
    const auto answer = [guest, welcome, name = data.userNickName](InviteQuestion::Answer given) {
        if (given != InviteQuestion::Answer::Yes) return GroupController::Refuse(guest);
        LetIn(guest);
        if (IsThere(guest)) welcome();
        else Messages::Show(Localization::Text("squad.guestGone", StringExtender::CleanName(name)), 5);
    };
    ChatController::instance->WatchFriends({guest});  // he may leave before the question is answered
    Object()->Get<InviteQuestion>()->Ask({.player = guest,
        .text = Localization::Text("squad.stranger", InviteQuestion::Marked(data.userNickName)),
        .isStillOpen = [guest] { return GroupController::CanSendInvite(guest); },
        .onAnswer = answer});
}
// An invitation says by whom it is.
Routine GuestWelcome::WelcomeOnceNamed(std::string guest, GlobalChat::MessageData data) {
    ChatController::instance->WatchFriends({guest});
    co_await Until([] { return !UserData::Name.empty(); });
    if (IsThere(guest)) OnArrived(guest, data);
}
// His game was killed and is here again. In a moment it hears of the squad, and says whether it remembers it.
Routine GuestWelcome::TakeBack(std::string guest, std::string name) {
    constexpr float moment = 3;  // seconds
    co_await RealSeconds(moment);
    if (!GroupController::IsMember(guest)) GroupController::WelcomeGuest(guest, name);
}
