#pragma once
#include "RadioButton.h"

// Buttons of which at most one is chosen. They can come and go; without a list of its
// own it takes those that stand below it. The choice is kept by the buttons. What
// follows from it belongs to their clicks, also from the one that is chosen at first.
class RadioGroupObject : public Component {
public:
    void AddButton(const Ref<RadioButton>& button, bool select);  // select: unless another one is chosen already
    void RemoveButton(const std::string& buttonName);
    void SelectButton(int index);
    Ref<RadioButton> GetSelectedButton() const;

private:
    std::vector<Ref<RadioButton>> _buttons;
    int _defaultIndex = -1;  // chosen at first
    bool _undecided = true;

    void OnCreated() override;
    void OnFirstRun() override { SelectDefault(); }
    void OnAfterUpdates() override { SelectDefault(); }
    void SelectDefault();
    Handler<> ClickOn(const Ref<RadioButton>& button);
    void OnButtonClick(const Ref<RadioButton>& targetButton);

    DESCRIBE(RadioGroupObject, (Component), (AddButton, RemoveButton, SelectButton, GetSelectedButton),
        (_buttons, _defaultIndex))
};
