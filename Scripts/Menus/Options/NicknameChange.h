#pragma once
#include "Engine/Engine.h"

class Button;
class Label;
class TextInput;

// Lets the player take another name. The first change is free, and each later one costs more gems. In a battle he keeps
// the name that he has, and his first one he gives where the garage asks for it.
class NicknameChange : public Component {
public:
    static int GetCurrentNamePrice();  // of the next change
    void OnChangeNameClick();

private:
    Ref<TextInput> nameField;
    Ref<Button> _button;
    Ref<Label> _changeNameText;
    Ref<SceneObject> _iconCurrencyChangeName;

    void OnActivated() override;
    void Show();
    void ShowPrice();
    void Refuse(const std::string& reason);
    void Ask(const std::string& name);
    Routine Buy(std::string name, int price);
    bool Take(const std::string& name);

    DESCRIBE(NicknameChange, (Component), (GetCurrentNamePrice, OnChangeNameClick),
        (nameField, _button, _changeNameText, _iconCurrencyChangeName))
};
