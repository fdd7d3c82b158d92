#include "GuestWelcome.h"

#include "AccountController.h"
#include "ChatController.h"
#include "Engine/Input/Input.h"
#include "GroupController.h"
#include "PopupWindowsController.h"

using GlobalChat::ChatController;
using Notice = GlobalChat::MessageData::Type;

void GuestWelcome::OnCreated() {
    ChatController::OnPrivate(Notice::GUEST_ARRIVED).Add({this, [](const std::string& guest, const GlobalChat::MessageData& data) {
                                                              if (AccountController::LetsFriendsIn) GroupController::WelcomeGuest(guest, data.userNickName);
                                                          }});
    Scenes::onLoaded.Add({this, [this](const std::string&, Loading) { Begin(); }});
    ChatController::onFriendStatusChanged.Add({this, [this](const std::string& user, ChatClient::Presence) {
                                                   if (user == std::to_string(AccountController::HostId)) Begin();
                                               }});
    Begin();
}

void GuestWelcome::Begin() {
    _arriving.Stop();
    if (AccountController::HostId && Scenes::Active().Name() == "GaragePlayer") _arriving = Start(Arrive(std::to_string(AccountController::HostId)));
}
// Who misses the question is asked once more, when he is at his keys again.
Routine GuestWelcome::Arrive(std::string host) {
    constexpr float pause = 3, missed = 20;
    for (int questions = 2; questions && !GroupController::HasPartedFrom(host);) {
        co_await RealSeconds(pause);
        const Ref<ChatController> chat = ChatController::instance;
        if (!chat || GroupController::GetMyState() != GroupMember::State::SOLO || !PopupWindowsController::IsScreenFree()) continue;
        if (!chat->FriendIsOnline(host)) {
            chat->WatchFriends({host});
            continue;
        }
        chat->SendNewPrivateMessage(host, "", Notice::GUEST_ARRIVED);
        if (!--questions) co_return;
        co_await RealSeconds(missed);
        co_await Until([] { return Input::AnyWentDown(); });
    }
}
