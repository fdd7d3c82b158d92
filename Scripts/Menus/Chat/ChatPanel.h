#pragma once
#include "ChatText.h"
#include "Conversation.h"
#include "Engine/Interface/Interface.h"
#include "MenuBase.h"
#include "MessageUI.h"

namespace GlobalChat {
    // The chat with everybody who plays in the player's language, or with one friend. The newest line is always seen,
    // until he scrolls back to read.
    // Parameters: whether it is private, the friend's id and name.
    class ChatPanel : public MenuBase {
    public:
        static inline Ref<ChatPanel> instance;  // none: it isn't open
        bool HavePrivateChatWith(const std::string& playerId) const { return PrivateChat && _friendId == playerId; }

        void SendNewMessage();  // what stands in the field; what can't be sent stays there
        void SendNewSticker(const std::string& stickerMessage);
        void SwitchAutoscroll();  // back to the newest line

        // With whoever has written the selected line.
        void AddFriend();
        void AddToGroup();
        void ComplaintBadGuy();

    private:
        static inline WritingPace _pace;
        static inline std::map<std::string, Conversation> _private;  // with each friend, and what he hasn't heard yet
        BEGINS_ANEW(_pace, _private)

        bool PrivateChat = false;
        std::string _friendId, _friendName;
        bool _autoscroll = true;
        Vector2 _range;

        Ref<Label> _title, _lockText;
        Ref<SceneObject> _scrollView, _messagesTable, _messageTemplate, _newest;  // the way back to the newest line
        Ref<TextInput> _inputField;
        Ref<SceneObject> _entry, _lock;  // one of them is there
        Ref<SceneObject> _loading, _empty;

        void OnCreated() override;
        void OnShow() override;
        void OnHide() override;
        void OnFrame() override;
        void ComeBack();

        Conversation& Talk() { return PrivateChat ? _private[_friendId] : PublicChat::Lines(); }
        void TakePrivateLines();
        void HearComplaint();

        bool Send(MessageData::Type type, const std::string& text);
        void WriteOn() const;
        void TakeBackLost();
        void AddBadWordsBan();
        static void ShowDeeds();
        const char* WhyLocked() const;  // the key of the sentence that stands in place of the field; none: he may write
        std::string Title() const;
        void ShowState();
        void ShowLines();
        void SpawnMessage(const Conversation::Line& line);
        void Scroll();
        Ref<ScrollView> View() const { return _scrollView->GetBelow<ScrollView>(); }

        DESCRIBE(ChatPanel, (MenuBase),
            (SendNewMessage, SendNewSticker, SwitchAutoscroll, AddFriend, AddToGroup, ComplaintBadGuy),
            (_title, _lockText, _scrollView, _messagesTable, _messageTemplate, _newest, _inputField, _entry, _lock,
                _loading, _empty))
    };
}
