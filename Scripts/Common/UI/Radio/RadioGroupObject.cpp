/*
 * Turns clicks on a set of buttons into one choice. A choice by the player, by SelectButton or by
 * default goes through the onClick of the button and ends in OnButtonClick, which sets the chosen
 * state of the whole set. The default waits behind _undecided until the buttons are inited, and a
 * button that is added later opens the question again.
 */
#include "RadioGroupObject.h"

#include <algorithm>

void RadioGroupObject::OnCreated() {
    // What is switched off are samples of slots.
    if (_buttons.empty()) _buttons = Object()->GetAllBelow<RadioButton>(Switched::LeftOut);
    for (const Ref<RadioButton>& button : _buttons)
        if (button) button->Button()->onClick.Add(ClickOn(button));
}

Handler<> RadioGroupObject::ClickOn(const Ref<RadioButton>& button) {
    return {this, [this, clicked = button.Get()] { OnButtonClick(clicked); }};
}

// Only when all of them are there, so that what is added together is chosen from together.
void RadioGroupObject::SelectDefault() {
    // Empty places in the list don't hold up the default; only a button that exists and isn't
    // inited yet does.
    const auto isMissing = [](const auto& button) { return button && !button->IsInited(); };
    if (!_undecided || std::ranges::any_of(_buttons, isMissing)) return;
    _undecided = false;
    if (!GetSelectedButton()) SelectButton(_defaultIndex);
}

void RadioGroupObject::AddButton(const Ref<RadioButton>& button, bool select) {
    // Taken before the button goes in, so it is the place that it will have: with two buttons
    // there, the third gets 2.
    if (select) _defaultIndex = int(_buttons.size());
    _buttons.push_back(button);
    button->Button()->onClick.Add(ClickOn(button));
    _undecided = true;
}

void RadioGroupObject::RemoveButton(const std::string& buttonName) {
    const auto isIt = [&](const auto& button) { return button && button->Object()->Name() == buttonName; };
    const auto found = std::ranges::find_if(_buttons, isIt);
    if (found == _buttons.end()) return;
    (*found)->Button()->onClick.Remove(ClickOn(*found));
    // The default stays the button that it was.
    const int index = int(found - _buttons.begin());
    // With a default of 2, taking out button 0 makes it 1. Taking out button 2 makes it -1, which
    // SelectButton ignores.
    if (index == _defaultIndex) _defaultIndex = -1;
    else if (index < _defaultIndex) _defaultIndex--;
    _buttons.erase(found);
}

void RadioGroupObject::SelectButton(int index) {
    if (index >= 0 && index < int(_buttons.size()) && _buttons[size_t(index)])
        _buttons[size_t(index)]->Button()->Click();
}

void RadioGroupObject::OnButtonClick(const Ref<RadioButton>& targetButton) {
    // A click on a locked button leaves the earlier choice as it is.
    if (targetButton->Locked()) return targetButton->OnLockedClick();
    for (const Ref<RadioButton>& button : _buttons)
        if (button) button->SetSelected(button == targetButton);
}

Ref<RadioButton> RadioGroupObject::GetSelectedButton() const {
    const auto found = std::ranges::find_if(_buttons, [](const auto& button) { return button && button->Selected(); });
    return found == _buttons.end() ? nullptr : *found;
}
