#pragma once
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/TextInput.h"

// Asks for the password of a room. Whether it is the right one
// only the rooms know: until it lets him in, the window stays.
class PasswordCheckPanel : public Component {
public:
    std::function<void(const std::string& typed)> OnPassword;

    void Ask(const std::string& question = Localization::Text("rooms.password.text")) {
        Object()->SetActive(true);
        _question->SetText(question);
        _password->SetValue("");
        _password->SetFocus(true);
    }
    void OnApply() {
        _question->SetText(Localization::Text("rooms.password.text"));
        OnPassword(_password->Value());
    }
    void OnCancel() { Object()->SetActive(false); }

private:
    Ref<Label> _question;
    Ref<TextInput> _password;

    DESCRIBE(PasswordCheckPanel, (Component), (OnApply, OnCancel), (_question, _password))
};
