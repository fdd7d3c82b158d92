#pragma once
#include "Adjuster.h"
#include "Engine/Events/ActionList.h"
#include "Engine/Maths/Color.h"
#include "Engine/Objects/SceneObject.h"
#include "TouchNotices.h"

class Label;
class Widget;

// A text that the player types. It takes what is typed while it has the focus: after a press on it, until something else is pressed.
class TextInput : public Component, public TouchNotices, public Adjuster {
public:
    ActionList onSubmit;
    Ref<Label> label;        // shows the value
    Ref<Label> placeholder;  // is there while the value is empty
    Ref<Widget> cursor;
    int limit = 0;        // characters, 0: any number
    std::string allowed;  // the only characters that are taken; empty: all

    const std::string& Value() const { return _value; }
    void SetValue(const std::string& value);
    Color TextColor() const;
    void SetTextColor(const Color& color);
    bool HasFocus() const;
    void SetFocus(bool focus);
    static bool IsTyping();  // into any of them

private:
    ::Value Adjusted(const Type&) const override { return _value; }
    void Adjust(const ::Value& value) override { SetValue(value.Text()); }
    void OnCreated() override { Show(); }
    void OnFrame() override;
    void OnDeactivated() override { SetFocus(false); }
    void OnSelect(bool selected) override;
    void Type(char32_t character);
    void Show();

    std::string _value;

    DESCRIBE(
        TextInput, (Component), (onChange, onSubmit, label, placeholder, cursor, limit, allowed, Value, SetValue, TextColor, SetTextColor, HasFocus, SetFocus), (_value))
};
