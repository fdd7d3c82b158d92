#pragma once
#include "Engine/Engine.h"
#include "Engine/Events/ActionList.h"
#include "TouchNotices.h"

class Label;

// One of several texts to choose from. A click on its object opens the list; a press on anything else closes it.
class DropDown : public Component, public TouchNotices {
public:
    std::vector<std::string> items;
    ActionList onChange;
    Ref<Label> label;  // shows the value

    const std::string& Value() const { return _value; }
    void SetValue(const std::string& value);  // tells of the change at once

    bool IsOpen() const { return bool(_list); }
    void Open();
    void Close();

private:
    void OnClick() override;
    void OnFrame() override;
    void OnDeactivated() override { Close(); }

    std::string _value;
    Ref<SceneObject> _list;

    DESCRIBE(DropDown, (Component), (items, onChange, label, Value, SetValue, IsOpen, Open, Close), (_value))
};
