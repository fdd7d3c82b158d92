/*
 * Keeps the player's chat line open across scenes, sends what he writes and sorts what comes in.
 * The client is pumped on each physics step and reports back through the listener methods. Public
 * lines go to their listeners in batches; private ones either wait in the unread list or go
 * straight to the handlers of their kind. Friends' presence is asked for in bundles and remembered
 * until the line breaks. The unread list is also stored, so it outlasts a restart.
 */
#include "ChatController.h"

#include "AccountController.h"
#include "Dal/DAL/Settings.h"
#include "DebugKD.h"
#include "Defines.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Rooms/Relay.h"
#include "Extenders.h"
#include "FriendsController.h"
#include "ModeController.h"
#include "SessionController.h"
#include "UserData.h"

namespace GlobalChat {
    using Type = MessageData::Type;

    static const char* const globalChannel = "Global";
    static const char* const unread = "ChatUnread";
    static void Tell(const std::string& what) { DebugKD::Log(DebugKD::Type::GLOBAL_CHAT, what); }
    static void TellError(const std::string& what) { DebugKD::LogError(DebugKD::Type::GLOBAL_CHAT, what); }

    std::string ChatController::MyChatId() try {
        return std::to_string(DAL::Settings::UserId());
    } catch (const DAL::MissingValue&) {
        return "";  // nobody has signed in, as where a panel is only looked at
    }
    std::string ChatController::CurrentChannel() { return Localization::Language(); }

    // --- The line

    static bool IsInGarage() { return Scenes::Active().Name() == "GaragePlayer"; }
    void ChatController::OnCreated() {
        // The second one leaves before it has made a client, so its OnDestroyed doesn't touch the
        // line of the first.
        if (instance && instance != this) return Object()->Destroy();  // it was taken along into the battle
        instance = this;
        // Read before connecting, so that new lines are added behind the stored ones instead of
        // being overwritten by them.
        Json::Read(StoredSettings::Account().Get(unread, "[]"), cashedPrivateMessages);
        FriendsSystem::FriendsController::onFriendsUpdated.Add({this, &ChatController::AddFriends});
        Scenes::onLoaded.Add({this, [this](const std::string&, Loading) { StayOrLeave(); }});
        SessionController::onSentAway.Add({this, [this] { DisconnectChat(true); }});
        Object()->SurviveSceneLoads();
        Initialize();
    }
    // Whoever has invited others to his machine hears there, too, that they have come.
    void ChatController::StayOrLeave() {
        // A squad, or friends allowed into his session, need the chat in scenes that are neither
        // garage nor battle.
        const bool isAwaited = IsInSquad() || AccountController::LetsFriendsIn;
        if (IsInGarage() || ModeController::IsInBattle || isAwaited) SayWhereHeIs();
        else DisconnectChat(true);
    }
    void ChatController::Initialize() {
        Tell("CHAT CONTROLLER: Start initialization...");
        // The client is made once and used again for each later connection. Where nothing can make
        // one, the controller stays without a line, and the methods that send do nothing.
        if (!_chatClient && ChatClient::Make) _chatClient = ChatClient::Make(*this);
        if (!_chatClient) return;
        _chatClient->Connect(Relay::Settings().chatApplicationId, Relay::Settings().version, MyChatId());
    }
    bool ChatController::IsConnected() const { return _chatClient && _chatClient->IsConnected(); }
    bool ChatController::IsReady() const { return _chatClient && _chatClient->GetState() == ChatClient::State::Ready; }
    void ChatController::OnPhysicsStep() {
        if (!_chatClient) return;
        _chatClient->Pump();
        constexpr double pause = 1.1;  // the chat hears it once a second
        // Ids gather until the pause is over: after a call at 10.0, one added at 10.3 goes out at
        // about 11.1. Without a connection they stay in the set. The first bundle needn't wait, as
        // _watched begins at -1000.
        if (_toWatch.empty() || !IsConnected() || Time::Real() < _watched + pause) return;
        _watched = Time::Real();
        _chatClient->Watch({_toWatch.begin(), _toWatch.end()});
        _toWatch.clear();
    }

    void ChatController::OnChatConnected() {
        // All languages are subscribed to, though he writes only on the channel of his own;
        // listeners get the channel's name along with the lines.
        std::vector<std::string> channels = Localization::Languages();
        channels.push_back(globalChannel);
        constexpr int history = 50;
        _chatClient->Subscribe(channels, history);
        SayWhereHeIs();
        // Forgotten so that AddFriends finds a difference and asks for everybody again. With the
        // old list kept, unchanged friends wouldn't be watched on the new connection.
        _watchedFriends.clear();
        AddFriends();
        FriendsSystem::FriendsController::CheckFriendList();
        onConnected();
    }
    void ChatController::SayWhereHeIs() {
        using enum ChatClient::Presence;
        // Without a connection nothing is lost: OnChatConnected says it again.
        if (IsConnected()) _chatClient->SetPresence(IsInGarage() ? Online : Playing);
    }
    void ChatController::OnChatDisconnected(const std::string& why) {
        TellError("CHAT CONTROLLER: Disconnected: " + why);
        // Old statuses would go stale unseen. Until new ones come, StatusOf answers Offline and
        // KnowsOf false.
        friendsStatuses.clear();
        onDisconnected();
    }
    void ChatController::DisconnectChat(bool finalDisconnect) {
        Tell("CHAT CONTROLLER: Disconecting...");
        // Told while the line is still open, so that listeners can send their last words.
        onLeaving();
        if (_chatClient) _chatClient->Disconnect();
        // After a passing disconnect the object and its client remain, and Initialize can connect
        // them again.
        if (!finalDisconnect) return;
        if (instance == this) instance = {};
        SetEnabled(false);  // what still comes isn't heard
        Object()->Destroy();
    }
    void ChatController::OnPause(bool paused) {
        // A squad needs the line while the game is put away, so it is neither cut here nor made
        // anew on return.
        if (IsInSquad()) return;
        if (paused) DisconnectChat(false);
        else Initialize();
    }
    void ChatController::OnDestroyed() {
        // For an object destroyed without DisconnectChat; after a final disconnect this is a
        // second call.
        if (_chatClient) _chatClient->Disconnect();
    }

    // --- What the player writes

    static MessageData Written(const std::string& text, Type type) {
        MessageData data;
        // Whoever receives it with Read replaces this name by the one the chat gives for the
        // sender.
        data.userNickName = StringExtender::CleanBBCode(UserData::Name);
        data.message = text;
        data.type = type;
        data.userColorID = ChatController::TextColorId;
        data.userGame = int(Defines::Game);
        return data;
    }
    void ChatController::SendNewMessage(const std::string& newMessage) {
        if (!IsConnected()) return;
        const MessageData data = Written(StringExtender::CleanBBCode(newMessage), Type::MESSAGE);
        _chatClient->Publish(CurrentChannel(), Json::Write(data));
    }
    void ChatController::SendNewSticker(const std::string& newMessage) {
        if (!IsConnected()) return;
        const MessageData data = Written(StringExtender::CleanBBCode(newMessage), Type::STICKER);
        _chatClient->Publish(CurrentChannel(), Json::Write(data));
    }
    void ChatController::SendNewPrivateMessage(
        const std::string& toUserId, const std::string& messageText, Type messageType) {
        if (!IsConnected()) return;
        // The text goes out as it was handed in, unlike public text: other kinds carry words for
        // the other game, not for a reader.
        MessageData data = Written(messageText, messageType);
        data.userLevel = UserData::Level;
        _chatClient->SendPrivate(toUserId, Json::Write(data));
    }
    void ChatController::ComplainAbout(const std::string& playerId) {
        if (IsConnected()) _chatClient->ComplainAbout(playerId);
    }

    // --- What others write

    static bool IsForPeople(Type type) { return type == Type::MESSAGE || type == Type::STICKER; }
    // Anybody may have written it, with a game of his own making.
    // What he is called the chat knows, whatever his game says.
    static std::optional<MessageData> Read(const ChatClient::Line& line) {
        MessageData data;
        // The kind later serves as an index into _onPrivate, so a negative one, or one from Count
        // upwards, would reach outside the array.
        if (!Json::Read(line.text, data) || int(data.type) < 0 || data.type >= Type::Count) return {};
        constexpr size_t longestName = 30;
        // The cast matters where char is signed: a byte such as 0xC3 within an accented letter
        // would be negative there, and so be taken for a control character.
        const auto isControl = [](char one) { return uint8_t(one) < ' ' || one == 0x7f; };
        data.userNickName = Text::Cut(StringExtender::CleanName(line.name), 0, longestName);
        data.home = line.home;
        if (IsForPeople(data.type)) {
            constexpr size_t longest = 300;
            // Only text for people is shortened and smoothed, so a line break becomes a space.
            // What games tell each other stays whole, as its handler has to read it.
            data.message = Text::Cut(data.message, 0, longest);
            std::ranges::replace_if(data.message, isControl, ' ');
        }
        return data;
    }

    void ChatController::OnPublicLines(const std::string& channel, const std::vector<ChatClient::Line>& lines) {
        if (channel == globalChannel) return;  // nobody reads it
        PublicLines messages;
        for (const ChatClient::Line& line : lines) {
            std::optional<MessageData> data = Read(line);
            // A line that can't be used is passed over alone and the rest of the batch still
            // arrives. Kinds meant for games aren't taken from a public channel.
            if (!data || !IsForPeople(data->type)) {
                TellError("CHAT CONTROLLER: Cant deserialize MessageData!");
                continue;
            }
            // Cleaned here too, because the sender's game may not have done it.
            data->message = StringExtender::CleanBBCode(data->message);
            messages.emplace_back(line.sender, std::move(*data));
        }
        if (!messages.empty()) onPublicMessages(channel, messages);
    }

    void ChatController::OnPrivateLine(const ChatClient::Line& line, const std::string& channel) {
        const std::optional<MessageData> data = Read(line);
        if (!data) return TellError("CHAT CONTROLLER: Cant deserialize PrivateMessageData!");
        // Lines for people go through Keep, which drops strangers and stores the line before
        // telling of it. Other kinds reach their handlers at once, from strangers too, so those
        // handlers must decide whom they listen to.
        if (IsForPeople(data->type)) Keep(channel, line.sender, *data);
        else OnPrivate(data->type)(line.sender, *data);
    }
    // Only friends write to each other. Until they are known anybody may be one.
    static bool IsStranger(const std::string& id) {
        using FriendsSystem::FriendsController;
        // With the list not yet loaded this says no, and AddFriends removes the strangers' lines
        // later.
        return FriendsController::isLoaded && !FriendsController::IsOurFriend(id);
    }
    void ChatController::Keep(const std::string& channel, const std::string& sender, const MessageData& message) {
        constexpr size_t most = 300;
        // The channel is checked, not the sender: it names the other one even when the player
        // wrote the line himself.
        if (IsStranger(channel)) return;
        // The oldest line makes room: with 300 kept, the first goes and the new one is again the
        // 300th.
        if (cashedPrivateMessages.size() >= most) cashedPrivateMessages.erase(cashedPrivateMessages.begin());
        cashedPrivateMessages.push_back({sender, message, channel});
        SaveCashedMessages();
        // An open chat window may take the line out of the list during this call, so what follows
        // must ask the list again.
        OnPrivate(message.type)(sender, message);
        // If a window has taken the line, nothing from this sender may be left, and there is
        // neither a sound nor an update. Own lines are never announced as unread.
        if (sender == MyChatId() || !HaveCashedMessages(sender)) return;
        if (IsInGarage()) Sounds::Play(Sound::Find("interface/message"));  // in a battle he can't read it
        onCashedMessagesUpdated();
    }
    void ChatController::SaveCashedMessages() {
        StoredSettings::Account().Set(unread, Json::Write(cashedPrivateMessages));
    }
    std::vector<CashedMessageData> ChatController::TakeCashedMessages(const std::string& friendId) {
        const auto isOthers = [&](const auto& one) { return one.channel != friendId; };
        // What comes back is the second part, the friend's own lines, with the order kept in both.
        // Asked for 5, the channels 5, 7, 5, 9 become 7, 9, 5, 5, and the last two are taken.
        const auto others = std::ranges::stable_partition(cashedPrivateMessages, isOthers);
        std::vector<CashedMessageData> taken(others.begin(), others.end());
        if (taken.empty()) return taken;
        // Gone from memory only. The stored list still has them until it is next written, so the
        // caller should save them with KeepRead soon.
        cashedPrivateMessages.erase(others.begin(), others.end());
        onCashedMessagesUpdated();
        return taken;
    }
    void ChatController::KeepRead(const std::string& setting, const std::string& lines) {
        std::map<std::string, std::optional<StoredSettings::Value>> changes{{setting, lines}};
        if (instance) changes[unread] = Json::Write(instance->cashedPrivateMessages);
        // Both settings go in one change, so the lines aren't stored as read without leaving the
        // unread ones. With no instance, just the caller's lines are written.
        StoredSettings::Account().Change(changes);
    }
    bool ChatController::HaveCashedMessages(const std::string& friendId) const {
        // Counts by sender, so own lines waiting in the same channel don't make it unread.
        return std::ranges::count(cashedPrivateMessages, friendId, &CashedMessageData::senderId) > 0;
    }

    // --- Who is there

    void ChatController::OnPresence(const std::string& user, ChatClient::Presence presence) {
        Tell(Text::Format("CHAT CONTROLLER: Friend status changed: {0} now have status {1}", user, int(presence)));
        // Stored before the event, so a listener that asks StatusOf gets the new status.
        friendsStatuses[user] = presence;
        onFriendStatusChanged(user, presence);
    }
    ChatClient::Presence ChatController::StatusOf(const std::string& friendId) const {
        const auto known = friendsStatuses.find(friendId);
        return known == friendsStatuses.end() ? ChatClient::Presence::Offline : known->second;
    }
    void ChatController::WeAcceptedFriend(const std::string& friendId) {
        // Taken to be online until the chat tells otherwise; a status already known is left as it
        // is.
        friendsStatuses.try_emplace(friendId, ChatClient::Presence::Online);
        WatchFriends({friendId});
    }
    void ChatController::WatchFriends(const std::vector<std::string>& friendIds) {
        // Only noted here, each id once; OnPhysicsStep sends them.
        _toWatch.insert(friendIds.begin(), friendIds.end());
    }
    void ChatController::AddFriends() {
        std::vector<std::string> ids;
        for (const auto& one : FriendsSystem::FriendsController::friends)
            if (one.State == Marrow::Enums::FriendshipStatus::Friendship) ids.push_back(std::to_string(one.Id));
        // The exchange stores the new list and returns the old one. If they are equal nothing is
        // asked; otherwise the whole list is, not just the newcomers.
        if (std::exchange(_watchedFriends, ids) != ids) WatchFriends(ids);
        const auto isFromStranger = [](const auto& message) { return IsStranger(message.channel); };
        // Lines of people who are no longer friends go as well. While the list isn't loaded nobody
        // counts as a stranger, so nothing is erased and the method ends here.
        if (!std::erase_if(cashedPrivateMessages, isFromStranger)) return;
        SaveCashedMessages();
        onCashedMessagesUpdated();
    }
}
