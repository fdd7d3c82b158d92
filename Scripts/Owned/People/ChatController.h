#pragma once
#include <array>
#include <map>

#include "Engine/Chat/ChatClient.h"
#include "Engine/Engine.h"
#include "MessageData.h"

namespace GlobalChat {
    // A private line that no window has shown yet.
    struct CashedMessageData {
        std::string senderId;
        MessageData messageData;
        std::string channel;

        static std::string NameInJson(const std::string& field) { return field.substr(0, 1); }
        DESCRIBE(CashedMessageData, (), (senderId, messageData, channel))
    };

    // The player's line to all others: what he writes for everybody in his language, and what his game tells the games of single players.
    // It is there in the garage, and in a battle while he is in a squad.
    class ChatController : public Component, ChatClient::Listener {
    public:
        static inline Ref<ChatController> instance;  // none: nobody can be reached
        static std::string MyChatId();

        void Initialize();  // connects, or connects anew
        bool IsConnected() const;
        void DisconnectChat(bool finalDisconnect);

        // --- For everybody
        void SendNewMessage(const std::string& newMessage);
        void SendNewSticker(const std::string& newMessage);
        static inline HandlerList<const std::string&, const std::vector<std::pair<std::string, MessageData>>&> onPublicMessages;  // channel; senders and lines

        // --- For one player. What comes is told by its kind, to whoever deals with it: `ChatController::OnPrivate(Type::INVITE_FRIEND).Add(...)`.
        // Own ones come back too; the sender tells them apart.
        void SendNewPrivateMessage(const std::string& toUserId, const std::string& messageText, MessageData::Type messageType);
        using PrivateMessages = HandlerList<const std::string&, const MessageData&>;  // sender
        static PrivateMessages& OnPrivate(MessageData::Type type) { return _onPrivate.at(size_t(type)); }

        // Those that nobody has read yet.
        std::vector<CashedMessageData> cashedPrivateMessages;
        static inline HandlerList<> onCashedMessagesUpdated;
        bool HaveCashedMessages(const std::string& friendId) const;

        // --- Who is there
        static inline HandlerList<const std::string&, ChatClient::Presence> onFriendStatusChanged;
        bool FriendIsOnline(const std::string& friendId) const;
        void WeAcceptedFriend(const std::string& friendId);
        void WatchFriends(const std::vector<std::string>& friendIds);

    private:
        static inline std::array<PrivateMessages, MessageData::Types> _onPrivate;
        std::map<std::string, ChatClient::Presence> friendsStatuses;
        std::unique_ptr<ChatClient> _chatClient;

        DESCRIBE(ChatController, (Component), (Initialize, IsConnected, SendNewMessage))
    };
}
