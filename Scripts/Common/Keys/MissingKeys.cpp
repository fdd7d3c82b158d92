/*
 * Compares the sentence about commands without a key at opening and at closing, and keeps the
 * label current in between. A refused key takes precedence on the label.
 */
#include "MissingKeys.h"

#include "Engine/Data/Localization.h"
#include "KeyInputKeeper.h"
#include "Messages.h"

static std::string Sentence() {
    const std::string names = KeyInputKeeper::WithoutKey();
    return names.empty() ? "" : Localization::Text("keys.without", names);
}

void MissingKeys::OnActivated() {
    _before = Sentence();
    OnFrame();
}
void MissingKeys::OnFrame() {
    const std::string sentence = KeyInputKeeper::HasRefused() ? Localization::Text("keys.refused") : Sentence();
    if (_label->Text() != sentence) _label->SetText(sentence);
}
void MissingKeys::OnDeactivated() {
    constexpr float seconds = 5;
    const std::string sentence = Sentence();
    // A loss that was already there when the page opened, and is unchanged, is not told again.
    if (!sentence.empty() && sentence != _before) Messages::Show(sentence, seconds);
}
