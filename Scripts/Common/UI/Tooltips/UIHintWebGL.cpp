/*
 * Keeps the label of a hint in step with the key that belongs to the command in `title`. Changes
 * of key bindings and of the language both lead to SetKeyButtonText, which also runs at each
 * activation.
 */
#include "UIHintWebGL.h"

#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "PlayerSettings.h"

// The player may choose another key or language while the hint is seen.
void UIHintWebGL::OnActivated() {
    PlayerSettings::KeyBindings.onChange.Add({this, &UIHintWebGL::SetKeyButtonText});
    Localization::onChanged.Add({this, &UIHintWebGL::SetKeyButtonText});
    SetKeyButtonText();
}
void UIHintWebGL::OnDeactivated() {
    // Takes off what OnActivated added, so that the handlers don't pile up when the hint comes and
    // goes.
    PlayerSettings::KeyBindings.onChange.Remove({this, &UIHintWebGL::SetKeyButtonText});
    Localization::onChanged.Remove({this, &UIHintWebGL::SetKeyButtonText});
}

static bool IsNumber(const std::string& text) {
    try {
        // Used for its exception alone: "Reload" throws BadValue, "12" doesn't.
        ReadWhole(text, INT32_MIN, INT32_MAX);
        return true;
    } catch (const BadValue&) {
        return false;
    }
}

void UIHintWebGL::SetKeyButtonText() {
    const Ref<Label> label = Object()->GetBelow<Label>();
    if (!label || IsNumber(title)) return;
    label->SetText(KeyInputKeeper::NameOfKey(title));
}
