#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Button.h"
#include "Engine/Interface/TextInput.h"

// Asks a new player for his name. The garage opens when he has given one that may be heard.
class QbrEnterName : public Component {
public:
    void OnChangeNameClick();
    void ChangeName(const std::string& value);
    void ResetInputField();  // with the name that he has, if he has one

private:
    Ref<TextInput> nameField;
    Ref<Button> _done;  // can be pressed once there is a name

    void OnActivated() override;
    void OnFrame() override;
    void AskAnew();

    DESCRIBE(QbrEnterName, (Component), (OnChangeNameClick, ChangeName, ResetInputField), (nameField, _done))
};
