#include "ClickSound.h"

#include "Button.h"
#include "Engine/Sound/Sounds.h"

// A button that is disabled says no.
void ClickSound::OnClick() {
    if (!IsActive()) return;
    const Ref<Button> button = Object()->Get<Button>();
    Sounds::Play(button && button->State() == ButtonState::Disabled ? Sound::Find("interface/refused") : clip);
}
