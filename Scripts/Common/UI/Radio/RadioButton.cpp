#include "RadioButton.h"

void RadioButton::OnCreated() {
    SetSelected(_selected);
    MuteLocked();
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
    if (_inited) MuteLocked();
}
void RadioButton::MuteLocked() {
    if (const Ref<ClickSound> sound = Object()->Get<ClickSound>()) sound->SetEnabled(!_locked);
}
