/*
 * Registers itself with KeyInputKeeper under its command, starts the waiting on a click, and
 * redraws when the keeper or a change of language asks for it. The binding itself stays in
 * KeyInputKeeper.
 */
#include "KeyInputButton.h"

#include "Engine/Data/Localization.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Button.h"
#include "Engine/Interface/Style.h"
#include "KeyInputKeeper.h"

void KeyInputButton::OnFirstRun() {
    if (!_label) _label = Object()->GetBelow<Label>();
    KeyInputKeeper::AddButton(command, this);
    if (const Ref<Button> button = Object()->Get<Button>()) button->onClick.Add({this, &KeyInputButton::StartSetInput});
    Localization::onChanged.Add({this, &KeyInputButton::Show});
    Show();
}

void KeyInputButton::StartSetInput() {
    // KeyInputKeeper::CheckKey takes the left button when it becomes the key; without this test
    // that same click could start the waiting again.
    const bool hasJustBeenChosen = Input::IsTaken(Key::Mouse0);
    if (!hasJustBeenChosen) KeyInputKeeper::StartSettingInput(command);
}

void KeyInputButton::Show() {
    const bool isWaiting = KeyInputKeeper::IsSetting() && KeyInputKeeper::CurrentCommand() == command;
    // While the row waits it asks for a press, even if the command has no key.
    const bool isMissing = !isWaiting && KeyInputKeeper::GetKeyCode(command) == Key::None;
    if (isWaiting) _label->SetText(Localization::Text("keys.press"));
    else if (isMissing) _label->SetText(Localization::Text("keys.none"));
    else _label->SetText(KeyInputKeeper::NameOfKey(command));
    _label->SetColor(Style::ColorOf(isMissing ? "danger text" : "accent"));
    if (const Ref<Button> button = Object()->Get<Button>()) button->SetChosen(isWaiting);
}
