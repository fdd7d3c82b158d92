#include "TextInput.h"

#include "Engine/Input/Input.h"
#include "Engine/Text/Text.h"
#include "Engine/Time/Time.h"
#include "Label.h"
#include "Sprite.h"
#include "Touches.h"

void TextInput::SetValue(const std::string& value) {
    if (_value == value) return;
    _value = value;
    Show();
    onChange();
}

Color TextInput::TextColor() const { return label ? label->Color() : Color::White; }
void TextInput::SetTextColor(const Color& color) {
    if (label) label->SetColor(color);
}

bool TextInput::HasFocus() const { return IsActive() && Touches::Selected() == Object(); }
void TextInput::SetFocus(bool focus) {
    if (focus != (Touches::Selected() == Object())) Touches::Select(focus ? Object() : nullptr);
}
bool TextInput::IsTyping() {
    const Ref<SceneObject> selected = Touches::Selected();
    const Ref<TextInput> input = selected ? selected->Get<TextInput>() : nullptr;
    return input && input->HasFocus();
}

void TextInput::OnSelect(bool selected) {
    if (const Ref<Sprite> frame = Object()->Get<Sprite>()) frame->SetPicture(selected ? "input chosen" : "input normal");
    Show();
}

void TextInput::OnFrame() {
    if (!HasFocus()) return;
    std::string_view typed = Input::Typed();
    while (!typed.empty()) Type(Text::Take(typed));
    if (cursor) cursor->Object()->SetActive(std::fmod(Time::Real(), 1.0) < 0.5);
}

void TextInput::Type(char32_t character) {
    if (character == '\n') {
        SetFocus(false);
        return onSubmit();
    }
    std::string value = _value;
    if (character == '\b') {
        value = Text::Cut(value, 0, std::max<size_t>(1, Text::Length(value)) - 1);
    } else {
        std::string one;
        Text::Add(one, character);
        if (character < ' ' || (limit > 0 && Text::Length(value) >= size_t(limit)) || (!allowed.empty() && allowed.find(one) == allowed.npos)) return;
        value += one;
    }
    SetValue(value);
}

void TextInput::Show() {
    if (label) label->SetMarked(false), label->SetText(_value);
    if (placeholder) placeholder->Object()->SetActive(_value.empty());
    if (cursor) cursor->Object()->SetActive(HasFocus());
}
