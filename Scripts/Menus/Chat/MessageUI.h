#pragma once
#include "Conversation.h"
#include "Engine/Interface/Interface.h"

namespace GlobalChat {
    // A line of the chat: a text or a sticker, with its writer's name and in his colors. The player's own ones stand at
    // the other side. One of somebody else, once pressed, offers what can be done with him.
    class MessageUI : public Component, public TouchNotices {
    public:
        static inline Ref<MessageUI> Selected;

        void Setup(const Conversation::Line& newData, bool canBeSelected);
        void SetSelected(bool state);
        void OnClick() override;

        int Number() const { return _line.number; }
        const std::string& UserID() const { return _line.sender; }
        const MessageData& Data() const { return _line.data; }
        std::string Name() const;  // for a question

    private:
        Conversation::Line _line;
        bool _myMessage = false, _canBeSelected = false;
        Ref<Label> _labelText;
        Ref<TextureWidget> _stickerTexture;
        Ref<Sprite> _back;
        Ref<SceneObject> _actions, _buttonSendInvite, _buttonGroup;
        Ref<Button> _buttonComplaint;

        void ShowText();
        void ShowBack(bool isSelected);

        DESCRIBE(MessageUI, (Component), (SetSelected),
            (_labelText, _stickerTexture, _back, _actions, _buttonSendInvite, _buttonGroup, _buttonComplaint))
    };
}
