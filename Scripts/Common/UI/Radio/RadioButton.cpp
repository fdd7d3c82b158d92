/*
 * Keeps the look, touch area and click sound of one choice in step with its state.
 */
#include "RadioButton.h"

void RadioButton::OnCreated() {
    SetSelected(_selected);
    SayWhetherLocked();
    _inited = true;
}

void RadioButton::SetSelected(bool selected) {
    _selected = selected;
    Button()->SetChosen(selected);
    if (_selectFrame) _selectFrame->SetActive(selected);
    if (const Ref<TouchArea> area = Object()->GetBelow<TouchArea>()) area->SetEnabled(!selected);
}

void RadioButton::SetLocked(bool locked) {
    _locked = locked;
    // Before OnCreated only the flag is kept; OnCreated then sets the sound.
    if (_inited) SayWhetherLocked();
}
void RadioButton::SayWhetherLocked() {
    const Ref<ClickSound> sound = Object()->Get<ClickSound>();
    if (!sound) return;
    // Remembered before the first change, so that unlocking can bring it back.
    if (!_usual) _usual = sound->clip;
    sound->clip = _locked ? Sound::Find("interface/refused") : _usual;
}
