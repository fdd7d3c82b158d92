#include "DropDown.h"

#include "Button.h"
#include "Label.h"
#include "Panel.h"
#include "Sprite.h"
#include "Touches.h"

void DropDown::SetValue(const std::string& value) {
    if (_value == value) return;
    _value = value;
    if (label) label->SetText(value);
    onChange();
}

void DropDown::OnClick() {
    if (!IsActive()) return;
    if (IsOpen()) Close();
    else Open();
}

void DropDown::OnFrame() {
    if (!IsOpen()) return;
    const Ref<SceneObject> touched = Touches::Selected();
    if (touched != Object() && !(touched && touched->IsBelow(*_list))) Close();
}

void DropDown::Close() {
    if (_list) _list->Destroy();
    _list = {};
}

void DropDown::Open() {
    if (IsOpen()) return;
    _list = Copy("Interface/drop-down", At(Object()));
    if (!_list) return;
    const Ref<SceneObject> entries = _list->Child("entries"), sample = entries->Child("entry");
    for (const std::string& item : items) {
        const Ref<SceneObject> entry = Copy(sample, At(entries));
        entry->SetName(item);
        entry->GetBelow<Label>()->SetText(item);
        entry->Get<Button>()->SetChosen(item == _value);
        entry->Get<Button>()->onClick.Add({this, [this, item] {
                                               Close();
                                               SetValue(item);
                                           }});
        entry->SetActive(true);
    }
    _list->Get<Panel>()->OpenBeside(*Object()->Get<Widget>(), Panel::Side::Below);
}
