/*
 * Shows which key a command has and lets the player choose another by pressing the button. The
 * keys are kept by KeyInputKeeper, with which it registers at the start.
 */
#include "KeyInputButton.h"

#include "Engine/Interface/Button.h"
#include "KeyInputKeeper.h"

void KeyInputButton::OnFirstRun() {
    // A label that is already set has precedence over one found below the object.
    if (!_label) _label = Object()->GetBelow<Label>();
    KeyInputKeeper::AddButton(command, this);
    if (const Ref<Button> button = Object()->Get<Button>()) button->onClick.Add({this, &KeyInputButton::StartSetInput});
    Show();
}
void KeyInputButton::StartSetInput() { KeyInputKeeper::StartSettingInput(command); }
void KeyInputButton::Show() const {
    const Key key = KeyInputKeeper::GetKeyCode(command);
    _label->SetText(key == Key::None ? "" : PrintMember(int64_t(key), MembersOf(key)));
}
