/*
 * Lets the player edit a value in place. Strokes, presses and drags go to the line editor, which
 * holds the text with its cursor and choice; after a stroke its text is compared with the value,
 * and a difference is stored, shown and reported by onChange. Focus is not stored here: it is
 * whatever object Touches has selected. While the input has it, the label shows a window of the
 * text that begins at _first and is moved so that the cursor stays inside; without it, the label
 * gets the whole value.
 */
#include "TextInput.h"

#include "Engine/Program/Device.h"
#include "Engine/Text/Text.h"
#include "Engine/Time/Time.h"
#include "Font.h"
#include "InterfaceRoot.h"
#include "Label.h"
#include "Sprite.h"
#include "Style.h"
#include "Touches.h"

// One element for each character, so that cursor, limit and widths can count characters and not
// bytes.
static std::u32string Characters(std::string_view text) {
    std::u32string characters;
    while (!text.empty()) characters += Text::Take(text);
    return characters;
}
static std::string Written(std::u32string_view characters) {
    std::string text;
    for (const char32_t one : characters) Text::Add(text, one);
    return text;
}

void TextInput::SetValue(const std::string& value) {
    // The same value changes nothing, so a listener may set it again from within onChange without
    // an endless loop, and the cursor stays where it is.
    if (_value == value) return;
    _value = value;
    _line.SetText(Characters(value));
    Show();
    onChange();
}

Color TextInput::TextColor() const { return label ? label->Color() : Color::White; }
void TextInput::SetTextColor(const Color& color) {
    if (label) label->SetColor(color);
}

bool TextInput::HasFocus() const { return IsActive() && Touches::Selected() == Object(); }
void TextInput::SetFocus(bool focus) {
    // Compares with the selection and not with HasFocus: an input that is no longer active must
    // still be able to let go. If something else is selected, taking the focus away leaves that
    // alone.
    if (focus != (Touches::Selected() == Object())) Touches::Select(focus ? Object() : nullptr);
}
bool TextInput::IsTyping() {
    const Ref<SceneObject> selected = Touches::Selected();
    const Ref<TextInput> input = selected ? selected->Get<TextInput>() : nullptr;
    return input && input->HasFocus();
}

void TextInput::OnSelect(bool selected) {
    if (const Ref<Sprite> frame = Object()->Get<Sprite>())
        frame->SetPicture(selected ? "input chosen" : "input normal");
    // Both when the focus comes and when it goes, the editor begins again from the value and the
    // view from its first character.
    _line.SetText(Characters(_value));
    _first = 0;
    Show();
}

// ---------------------------------------------------------------- what the writer does

void TextInput::OnFrame() {
    // The focus is asked for before each stroke, since Return gives it up: what was typed behind
    // it in the same frame is not taken.
    for (const Input::Stroke& stroke : Input::Typed())
        if (HasFocus()) Take(stroke);
    // Shown in each frame, as the cursor blinks even when nothing is typed.
    if (HasFocus()) Show();
}

void TextInput::Take(const Input::Stroke& stroke) {
    if (stroke.key == Key::Return) {
        // The focus goes first, so that a listener of onSubmit can give it to this or another
        // input and keep it there.
        SetFocus(false);
        return onSubmit();
    }
    // Layouts without Latin letters type on while Control is held.
    if (stroke.character >= ' ' && !stroke.control) Insert({stroke.character});
    else if (stroke.control && (stroke.key == Key::C || stroke.key == Key::X || stroke.key == Key::V))
        UseClipboard(stroke.key);
    else if (stroke.key != Key::None) _line.Press(stroke.key, stroke.shift, stroke.control);
    // Moving the cursor counts too: the blinking starts over, and the cursor is seen while it
    // moves.
    _touched = Time::Real();
    const std::string value = Written(_line.Text());
    if (value == _value) return;
    _value = value;
    Show();
    onChange();
}

// Typed and pasted text both pass here. With "0123456789" allowed, "12 a3" becomes "123". A limit
// of 0 is handed on as the largest size.
void TextInput::Insert(std::u32string text) {
    const std::u32string taken = Characters(allowed);
    std::erase_if(text, [&](char32_t one) { return !taken.empty() && taken.find(one) == taken.npos; });
    _line.Insert(text, limit > 0 ? size_t(limit) : std::u32string::npos);
}

// What comes from elsewhere may have several lines.
void TextInput::UseClipboard(Key key) {
    if (key == Key::V) {
        // Trimmed before control characters become spaces, or a line break at the end would leave
        // a space behind. "a\nb" becomes "a b".
        std::u32string text = Characters(Text::Trim(Device::Clipboard()));
        std::ranges::replace_if(
            text, [](char32_t one) { return one < ' '; }, U' ');
        return Insert(text);
    }
    const auto [from, to] = _line.Chosen();
    // With nothing chosen, the clipboard keeps what it has.
    if (from == to) return;
    Device::SetClipboard(Written(_line.Text().substr(from, to - from)));
    if (key == Key::X) _line.Press(Key::Delete, false, false);
}

void TextInput::OnPress(bool pressed) {
    if (pressed) Point(false);
}
void TextInput::OnDrag(Vector2) { Point(true); }
// A press calls this with false, a drag with true. Without focus or a finger there is no place to
// go to.
void TextInput::Point(bool on) {
    if (!label || !HasFocus() || Touches::Current().finger < 0) return;
    const std::vector<float> ends = Ends();
    const float hidden = _first ? ends[_first - 1] : 0;
    const Vector3 finger = InterfaceRoot::Above(*Object()).ToWorld(Touches::Current().position);
    // The editor wants the distance from the beginning of the whole text, so the width scrolled
    // out of sight is added: 15 units into the label with 40 hidden is 55.
    _line.Point(finger.x - label->WorldCorners()[0].x + hidden, ends, on);
    _touched = Time::Real();
    Show();
}

// ---------------------------------------------------------------- what the writer sees

void TextInput::Show() {
    const bool writes = HasFocus();
    if (placeholder) placeholder->Object()->SetActive(_value.empty());
    for (const Ref<Widget>& one : {cursor, choice})
        if (one) one->Object()->SetActive(writes);
    if (!label) return;
    // Brackets that the player types are text, not colors.
    label->SetMarked(false);
    if (writes) ShowWhereHeWrites();
    else label->SetText(_value);
}

// How far each character reaches, in units from the beginning of the text.
std::vector<float> TextInput::Ends() const {
    const Font& font = Font::Of(Style::TextOf(label->Role()).bold);
    const std::u32string& text = _line.Text();
    std::vector<float> ends;
    float end = 0;
    for (size_t i = 0; i < text.size(); i++) {
        end += font.Advance(text[i], i + 1 < text.size() ? text[i + 1] : 0) * label->FontSize();
        ends.push_back(end);
    }
    return ends;
}

void TextInput::ShowWhereHeWrites() {
    const std::vector<float> ends = Ends();
    const auto place = [&](size_t character) { return character ? ends[character - 1] : 0; };
    // The cursor's own width is kept free, so that it still fits behind the last character.
    const float room = label->LocalSize().x - (cursor ? cursor->LocalSize().x : 0);
    const size_t at = _line.Cursor(), all = ends.size();
    // If the cursor went left of the window, the window begins at it; if it is too far right, the
    // beginning moves up. With ten characters of 10 units, room 50 and the cursor at 8, characters
    // 3 to 8 are shown.
    _first = std::min(_first, at);
    while (_first < at && place(at) - place(_first) > room) _first++;
    // When something was deleted, no room stays empty.
    while (_first > 0 && place(all) - place(_first - 1) <= room) _first--;
    size_t last = at;
    while (last < all && place(last + 1) - place(_first) <= room) last++;
    label->SetText(Written(_line.Text().substr(_first, last - _first)));

    const auto put = [&](Widget& widget, size_t character) {
        // Measured from the beginning of the window, not of the text.
        widget.left = {{}, 0, place(character) - place(_first)};
        widget.RefreshAnchors();
    };
    if (cursor) {
        put(*cursor, at);
        // Half a second on, half a second off, beginning with on.
        cursor->Object()->SetActive(std::fmod(Time::Real() - _touched, 1.0) < 0.5);
    }
    if (!choice) return;
    const auto [from, to] = _line.Chosen();
    // Just the visible part of the choice is marked: 1 to 6 in a window from 3 to 8 becomes 3 to
    // 6. The cursor lies within the window, so its bounds are in order.
    const size_t begin = std::clamp(from, _first, last), end = std::clamp(to, _first, last);
    choice->SetWidth(Length::Fixed(place(end) - place(begin)));
    put(*choice, begin);
}
