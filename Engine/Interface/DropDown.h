#pragma once
#include "Adjuster.h"
#include "Engine/Events/ActionList.h"
#include "Engine/Objects/SceneObject.h"
#include "TouchNotices.h"

class Label;

// One of several texts to choose from. A click on its object opens the list; a press on anything else closes it, and so
// does Escape. Items and value are as they were written: "@options.low" is shown in the player's language.
class DropDown : public Component, public TouchNotices, public Adjuster {
public:
    std::vector<std::string> items;
    Ref<Label> label;  // shows the value

    void SetItems(const std::string& items);  // "Small|Large"
    const std::string& Value() const { return _value; }
    void SetValue(const std::string& value);  // tells of the change at once
    int Chosen() const;                       // which of the items, from 0 on; -1: none
    void Choose(int item);

    bool IsOpen() const { return bool(_list); }
    void Open();
    void Close();

private:
    ::Value Adjusted(const Type& kind) const override;
    void Adjust(const ::Value& value) override;
    void OnClick() override;
    void OnFrame() override;
    void OnDeactivated() override { Close(); }

    std::string _value;
    Ref<SceneObject> _list;

    DESCRIBE(DropDown, (Component),
        (items, onChange, label, SetItems, Value, SetValue, Chosen, Choose, IsOpen, Open, Close), (_value))
};
