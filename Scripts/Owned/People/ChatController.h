#pragma once
#include <map>
#include <set>

#include "Engine/Chat/ChatClient.h"
#include "Engine/Engine.h"
#include "MessageData.h"

namespace GlobalChat {
    // A private line that no window has shown yet.
    struct CashedMessageData {
        std::string senderId;
        MessageData messageData;
        std::string channel;  // the other one's id, also where the player himself has written it

        static std::string NameInJson(const std::string& field) { return field.substr(0, 1); }
        DESCRIBE(CashedMessageData, (), (senderId, messageData, channel))
    };

    // The player's line to all others: what he writes for everybody in his language,
    // and what his game tells the games of single players. It is there in the garage
    // and in battles: so others see that he plays, and what they write waits for him.
    class ChatController : public Component, public AppNotices, ChatClient::Listener {
    public:
        static inline Ref<ChatController> instance;  // none: nobody can be reached
        static std::string MyChatId();

        void Initialize();  // connects, or connects anew: then the last lines come again
        bool IsConnected() const;
        bool IsReady() const;  // and the line hasn't just broken
        void DisconnectChat(bool finalDisconnect);
        static inline HandlerList<> onConnected;
        static inline HandlerList<> onLeaving;       // as the player wants it: what is still to be said leaves with him
        static inline HandlerList<> onDisconnected;  // and nobody could find the line again for a while

        // --- For everybody
        void SendNewMessage(const std::string& newMessage);
        void SendNewSticker(const std::string& newMessage);
        // Each line behind who has written it.
        using PublicLines = std::vector<std::pair<std::string, MessageData>>;
        static inline HandlerList<const std::string&, const PublicLines&> onPublicMessages;  // channel
        void ComplainAbout(const std::string& playerId);
        // Somebody has complained about the player. Of all at one address only the first of a day is heard.
        static inline HandlerList<> onComplaint;
        static std::string CurrentChannel();  // what the player reads and writes on
        static inline int TextColorId = 0;    // of what he writes

        // --- For one player
        // What comes is told by its kind, to whoever deals with it: `OnPrivate(Type::INVITE_FRIEND).Add(...)`. Own
        // ones come back too; the sender tells them apart.
        void SendNewPrivateMessage(
            const std::string& toUserId, const std::string& messageText, MessageData::Type messageType);
        using PrivateMessages = HandlerList<const std::string&, const MessageData&>;  // sender
        static PrivateMessages& OnPrivate(MessageData::Type type) { return _onPrivate[size_t(type)]; }

        // Lines and stickers that nobody has read yet. Each comes here before OnPrivate tells of it, own ones too: a
        // window that shows the chat with somebody takes his out, when it opens and whenever it is told of one. What is
        // left then is unread, also after a restart. What was taken leaves the disk together with KeepRead, so that it
        // is always in one of both places.
        std::vector<CashedMessageData> cashedPrivateMessages;
        static inline HandlerList<> onCashedMessagesUpdated;
        std::vector<CashedMessageData> TakeCashedMessages(const std::string& friendId);
        static void KeepRead(const std::string& setting, const std::string& lines);
        bool HaveCashedMessages(const std::string& friendId) const;

        // --- Who is there
        static inline HandlerList<const std::string&, ChatClient::Presence> onFriendStatusChanged;
        // Offline also when nobody knows.
        ChatClient::Presence StatusOf(const std::string& friendId) const;
        bool KnowsOf(const std::string& friendId) const { return friendsStatuses.contains(friendId); }
        // The friend is in the garage.
        bool FriendIsOnline(const std::string& friendId) const {
            return StatusOf(friendId) == ChatClient::Presence::Online;
        }
        void WeAcceptedFriend(const std::string& friendId);
        void WatchFriends(const std::vector<std::string>& friendIds);

        // Whether the player is in a squad, which needs the chat in every
        // scene, and while he has put the game away. Squads answer.
        static inline bool (*IsInSquad)() = [] { return false; };

    private:
        void OnCreated() override;
        void OnPhysicsStep() override;
        void OnDestroyed() override;
        void OnPause(bool paused) override;
        void OnQuit() override { DisconnectChat(true); }

        void OnChatConnected() override;
        void OnPublicLines(const std::string& channel, const std::vector<ChatClient::Line>& lines) override;
        void OnPrivateLine(const ChatClient::Line& line, const std::string& channel) override;
        void OnComplaint() override { onComplaint(); }
        void OnPresence(const std::string& user, ChatClient::Presence presence) override;
        void OnChatDisconnected(const std::string& why) override;

        void StayOrLeave();  // in another scene
        void SayWhereHeIs();
        void AddFriends();
        void Keep(const std::string& channel, const std::string& sender, const MessageData& message);
        void SaveCashedMessages();

        static inline PrivateMessages _onPrivate[size_t(MessageData::Type::Count)];
        std::map<std::string, ChatClient::Presence> friendsStatuses;
        std::vector<std::string> _watchedFriends;
        std::set<std::string> _toWatch;
        double _watched = -1000;  // when somebody was added last
        std::unique_ptr<ChatClient> _chatClient;

        DESCRIBE(ChatController, (Component), (Initialize, IsConnected, SendNewMessage))
        BEGINS_ANEW(TextColorId)
    };
}
