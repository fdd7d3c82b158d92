/*
 * Keeps one button of a group pressed. A click and a call by name both end in OnPress, which goes
 * through the whole list and sets the colors, the chosen state and the touch area of each button
 * anew, so no earlier choice has to be remembered.
 */
#include "RadioGroup.h"

#include <algorithm>

#include "Engine/Interface/TouchArea.h"

void RadioGroup::OnCreated() {
    _buttons = Object()->GetAllBelow<Button>(Switched::LeftOut);
    for (const Ref<Button>& button : _buttons)
        button->onClick.Add({this, [this, pressed = button.Get()] { OnPress(pressed); }});
}

// Of several buttons with this name the first one is pressed; an unknown name leaves the group as
// it is.
void RadioGroup::PressButtonByName(const std::string& buttonName) {
    const auto isIt = [&](const auto& button) { return button && button->Object()->Name() == buttonName; };
    const auto found = std::ranges::find_if(_buttons, isIt);
    if (found != _buttons.end()) OnPress(*found);
}

void RadioGroup::OnPress(const Ref<Button>& pressedButton) {
    for (const Ref<Button>& button : _buttons)
        if (button) PressButton(*button, button == pressedButton);
}

void RadioGroup::PressButton(Button& button, bool press) const {
    // Normal and Chosen get the same color, so SetChosen below doesn't alter the look by itself.
    for (const ButtonState resting : {ButtonState::Normal, ButtonState::Chosen})
        button.SetColorIn(resting, press ? _pressed : _normal);
    button.SetColorIn(ButtonState::Hover, press ? _normal : _pressed);
    button.SetChosen(press);
    if (const Ref<TouchArea> area = button.Object()->Get<TouchArea>()) area->SetEnabled(!press);
}
