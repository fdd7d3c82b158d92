#pragma once
#include "Engine/Interface/Button.h"

// Plain buttons below one object, of which the pressed one has another color. It can't be pressed again.
class RadioGroup : public Component {
public:
    void PressButtonByName(const std::string& buttonName);

private:
    Color _normal = Color::White, _pressed = Color::White;  // of their pictures; under the mouse they change places
    std::vector<Ref<Button>> _buttons;

    void OnCreated() override;
    void OnPress(const Ref<Button>& pressedButton);
    void PressButton(Button& button, bool press) const;

    DESCRIBE(RadioGroup, (Component), (PressButtonByName), (_normal, _pressed))
};
