#include "ChatController.h"

#include "Dal/DAL/Settings.h"

namespace GlobalChat {
    std::string ChatController::MyChatId() { return std::to_string(DAL::Settings::UserId()); }
    void ChatController::Initialize() {}
    bool ChatController::IsConnected() const { return _chatClient && _chatClient->IsConnected(); }
    void ChatController::DisconnectChat(bool) {}
    void ChatController::SendNewMessage(const std::string&) {}
    void ChatController::SendNewSticker(const std::string&) {}
    void ChatController::SendNewPrivateMessage(const std::string&, const std::string&, MessageData::Type) {}
    bool ChatController::HaveCashedMessages(const std::string& friendId) const {
        return std::ranges::any_of(cashedPrivateMessages, [&](const auto& message) { return message.senderId == friendId; });
    }
    bool ChatController::FriendIsOnline(const std::string& friendId) const {
        const auto known = friendsStatuses.find(friendId);
        return known != friendsStatuses.end() && known->second == ChatClient::Presence::Online;
    }
    void ChatController::WeAcceptedFriend(const std::string&) {}
    void ChatController::WatchFriends(const std::vector<std::string>&) {}
}
