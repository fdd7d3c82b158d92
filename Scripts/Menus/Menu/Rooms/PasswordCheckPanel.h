#pragma once
#include "Engine/Data/Localization.h"
#include "Engine/Interface/TextInput.h"
#include "PropManager.h"

// Asks for the password of a room. Whoever knows it gets in.
class PasswordCheckPanel : public Component {
public:
    std::function<void()> OnPasswordMatch;

    void CheckPassword(const std::string& password) {
        _passValue = password;
        Object()->SetActive(true);
        _password->SetValue("");
        _password->SetFocus(true);
    }
    void OnApply() {
        const bool matches = _password->Value() == _passValue;
        OnCancel();
        if (matches) OnPasswordMatch();
        else PropManager::SendGlobalMessage(Localization::Text("0188"), 3);
    }
    void OnCancel() { Object()->SetActive(false); }

private:
    Ref<TextInput> _password;
    std::string _passValue;

    DESCRIBE(PasswordCheckPanel, (Component), (OnApply, OnCancel), (_password))
};
