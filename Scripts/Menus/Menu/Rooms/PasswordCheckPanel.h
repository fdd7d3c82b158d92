#pragma once
#include "Engine/Interface/TextInput.h"

// Asks for the password of a room. Whether it is the right one only the rooms know.
class PasswordCheckPanel : public Component {
public:
    std::function<void(const std::string& typed)> OnPassword;

    void Ask() {
        Object()->SetActive(true);
        _password->SetValue("");
        _password->SetFocus(true);
    }
    void OnApply() {
        const std::string typed = _password->Value();
        OnCancel();
        OnPassword(typed);
    }
    void OnCancel() { Object()->SetActive(false); }

private:
    Ref<TextInput> _password;

    DESCRIBE(PasswordCheckPanel, (Component), (OnApply, OnCancel), (_password))
};
