/*
 * Keeps the chosen item as text and offers the others in a list copied from a template. _list is
 * both that copy and the sign that it is open, so Close has to clear it. Clicks on entries, Choose
 * and Adjust all end in SetValue, which writes the label before it runs onChange and does nothing
 * for an equal value.
 */
#include "DropDown.h"

#include <algorithm>

#include "Button.h"
#include "Engine/Content/Templates.h"
#include "Engine/Input/Input.h"
#include "Label.h"
#include "LocalizedText.h"
#include "Panel.h"
#include "Touches.h"

void DropDown::SetItems(const std::string& text) {
    items.clear();
    for (size_t from = 0; from < text.size();) {
        // Behind the last bar find gives npos, which min turns into the end. "Small|Large" is cut
        // at 0 to 5 and 6 to 11; then from is 12 and the loop ends. A bar at the very end adds no
        // empty item.
        const size_t to = std::min(text.find('|', from), text.size());
        LocalizedText::Check(items.emplace_back(text.substr(from, to - from)));
        from = to + 1;
    }
}

int DropDown::Chosen() const {
    const auto place = std::ranges::find(items, _value);
    return place == items.end() ? -1 : int(place - items.begin());
}
void DropDown::Choose(int item) {
    if (item >= 0 && item < int(items.size())) SetValue(items[size_t(item)]);
}

// A setting is the text itself or the number of the item.
::Value DropDown::Adjusted(const Type& kind) const {
    return &kind == &TypeOf<std::string>() ? ::Value(_value) : ::Value(Chosen());
}
void DropDown::Adjust(const ::Value& value) {
    if (value.Kind() == &TypeOf<std::string>()) SetValue(value.Text());
    else Choose(value.As<int>());
}

void DropDown::SetValue(const std::string& value) {
    if (_value == value) return;
    _value = value;
    if (label) LocalizedText::Write(*label, value);
    onChange();
}

void DropDown::OnClick() {
    if (!IsActive()) return;
    if (IsOpen()) Close();
    else Open();
}

void DropDown::OnFrame() {
    if (!IsOpen()) return;
    if (Input::WentDown(Key::Escape)) {
        Input::Take(Key::Escape);
        return Close();
    }
    const Ref<SceneObject> touched = Touches::Selected();
    // Its own object is left out: if the list were closed here, OnClick would find it closed and
    // open it again.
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
        LocalizedText::Write(*entry->GetBelow<Label>(), item);
        entry->SetName(entry->GetBelow<Label>()->Text());
        entry->Get<Button>()->SetChosen(item == _value);
        // Holds its own copy of the item, so that it stays valid if items changes while the list
        // is open.
        const auto choose = [this, item] {
            Close();
            SetValue(item);
        };
        entry->Get<Button>()->onClick.Add({this, choose});
        entry->SetActive(true);
    }
    _list->Get<Panel>()->OpenBeside(*Object()->Get<Widget>(), Panel::Side::Below);
}
