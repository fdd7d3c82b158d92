#pragma once
#include "Adjuster.h"
#include "Engine/Events/ActionList.h"
#include "Engine/Input/Input.h"
#include "Engine/Maths/Color.h"
#include "Engine/Objects/SceneObject.h"
#include "LineEditor.h"
#include "TouchNotices.h"

class Label;
class Widget;

// A text that the player types. It takes what is typed while it has the focus: after a press on it, until something
// else is pressed. He always sees the place at which he writes, however long the text is. The keys for moving,
// choosing, copying and taking back are the usual ones.
class TextInput : public Component, public TouchNotices, public Adjuster {
public:
    ActionList onSubmit;
    Ref<Label> label;        // shows the value; while the player writes, as much of it as fits
    Ref<Label> placeholder;  // is there while the value is empty
    Ref<Widget> cursor;      // stands where he writes
    Ref<Widget> choice;      // lies behind what he has chosen
    int limit = 0;           // characters, 0: any number
    std::string allowed;     // the only characters that are taken; empty: all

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
    void OnPress(bool pressed) override;
    void OnDrag(Vector2 units) override;
    void Point(bool on);
    void Take(const Input::Stroke& stroke);
    void Insert(std::u32string text);
    void UseClipboard(Key key);
    void Show();
    void ShowWhereHeWrites();
    std::vector<float> Ends() const;

    std::string _value;
    LineEditor _line;     // the value, while he writes
    size_t _first = 0;    // character that is seen then
    double _touched = 0;  // when he last did something: from then on the cursor blinks

    DESCRIBE(TextInput, (Component),
        (onChange, onSubmit, label, placeholder, cursor, choice, limit, allowed, Value, SetValue, TextColor,
            SetTextColor, HasFocus, SetFocus),
        (_value))
};
