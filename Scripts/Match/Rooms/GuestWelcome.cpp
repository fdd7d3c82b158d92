#include "GuestWelcome.h"

#include "AccountController.h"
#include "ChatController.h"
#include "GroupController.h"
#include "MenuController.h"

using GlobalChat::ChatController;
using Notice = GlobalChat::MessageData::Type;

void GuestWelcome::OnCreated() {
    ChatController::OnPrivate(Notice::GUEST_ARRIVED).Add({this, [](const std::string& guest, const GlobalChat::MessageData&) {
                                                              if (AccountController::LetsFriendsIn) GroupController::SendInviteToGroup(guest);
                                                          }});
    Scenes::onLoaded.Add({this, [this](const std::string&, Loading) { OnScene(); }});
    OnScene();
}

// Once in each visit of the garage.
void GuestWelcome::OnScene() {
    _arriving.Stop();
    if (AccountController::HostId && Scenes::Active().Name() == "GaragePlayer") _arriving = Start(Arrive(std::to_string(AccountController::HostId)));
}
Routine GuestWelcome::Arrive(std::string host) {
    constexpr float pause = 3;
    while (GroupController::GetMyState() == GroupMember::State::SOLO) {
        co_await RealSeconds(pause);
        const Ref<ChatController> chat = ChatController::instance;
        if (!chat || MenuController::IsAnyOpened()) continue;
        if (chat->FriendIsOnline(host)) co_return chat->SendNewPrivateMessage(host, "", Notice::GUEST_ARRIVED);
        chat->WatchFriends({host});
    }
}
