#pragma once
#include "AppChatBanHandler.h"
#include "Engine/Interface/Interface.h"

// Where the player writes to all in the battle. A key or a button opens it; what
// he has written, or a click elsewhere, closes it, and so does a lost line.
class AppChatController : public Component {
public:
    static bool IsOpen() { return _instance && _instance->_entry->OwnActive(); }
    void Select();             // opens it, if he may write
    void OnSendButtonClick();  // sends what he has written
    void Close() const;        // without

private:
    static inline Ref<AppChatController> _instance;
    Ref<SceneObject> _entry, _openButton;  // the button only where somebody can read it
    Ref<SceneObject> _hands;               // on a phone: what the thumbs work that write now
    Ref<TextInput> _messageInput;
    AppChatBanHandler _banHandler;

    void OnCreated() override;
    void OnFirstRun() override;
    void OnFrame() override;
    Routine Open();
    void Show(bool writes) const;

    DESCRIBE(AppChatController, (Component), (IsOpen, Select, OnSendButtonClick, Close),
        (_entry, _openButton, _hands, _messageInput))
};
