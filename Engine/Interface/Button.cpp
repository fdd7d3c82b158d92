/*
 * Turns touch flags into one state and shows it as picture, color, ink and inset. The handlers and
 * setters of the flags change them and call Show, which asks State for the result, starts a fade
 * if it may, and hands over to ShowPicture. From then on OnFrame carries the color until _faded
 * reaches 1. _faded decides who sets the color: below 1 it is OnFrame, otherwise ShowPicture.
 */
#include "Button.h"

#include "Engine/Time/Time.h"
#include "Pictures.h"
#include "Sprite.h"
#include "Stack.h"
#include "Style.h"

void Button::Click() { onClick(); }

ButtonState Button::State() const {
    if (!IsEnabled()) return _chosen ? ButtonState::Chosen : ButtonState::Disabled;
    // A press comes before being chosen, so that a chosen button still shows that it is touched.
    if (_pressed) return ButtonState::Pressed;
    if (_chosen) return ButtonState::Chosen;
    return _hovered ? ButtonState::Hover : ButtonState::Normal;
}

void Button::SetKind(const std::string& kind) {
    _kind = kind;
    ShowPicture(_shown);
}

void Button::SetState(ButtonState state) {
    SetEnabled(state != ButtonState::Disabled);
    _chosen = state == ButtonState::Chosen;
    _pressed = state == ButtonState::Pressed;
    _hovered = state == ButtonState::Hover;
    Show();
}

void Button::SetChosen(bool chosen) {
    _chosen = chosen;
    Show();
}

void Button::SetColorIn(ButtonState state, const Color& color) {
    _colors.resize(5, Color::White);
    _colors[size_t(state)] = color;
    if (state != _shown) return;
    // Ends a running fade, since ShowPicture sets the color only when _faded is 1.
    _faded = 1;
    ShowPicture(state);
}

void Button::SetInk(const Color& ink) {
    _ink = ink;
    ShowPicture(_shown);
}

void Button::OnDeactivated() {
    _pressed = _hovered = false;
    _faded = 1;
    Show();
}

void Button::OnPress(bool pressed) {
    if (!IsActive()) return;
    _pressed = pressed;
    Show();
}
void Button::OnHover(bool hovered) {
    if (!IsActive()) return;
    _hovered = hovered;
    Show();
}
void Button::OnClick() {
    if (IsActive()) onClick();
}

void Button::Show() {
    const ButtonState now = State();
    // Needs fade above 0, because OnFrame divides by it, and an active button, because one that is
    // not sets its color at once.
    if (now != _shown && fade > 0 && !_colors.empty() && IsActive()) {
        _from = ColorIn(_shown);
        _faded = 0;
    }
    _shown = now;
    ShowPicture(now);
}

void Button::OnFrame() {
    if (_faded >= 1) return;
    _faded = std::min(1.f, _faded + Time::RealDelta() / fade);
    if (const Ref<Widget> widget = Object()->Get<Widget>())
        widget->SetColor(Color::Lerp(_from, ColorIn(_shown), _faded));
}

// Its contents stand on its face: above the lower edge, and down with it when it is pressed.
void Button::ShowPicture(ButtonState shown) {
    const Ref<Widget> widget = Object() ? Object()->Get<Widget>() : nullptr;
    if (!widget) return;
    if (_faded >= 1 && !_colors.empty()) widget->SetColor(ColorIn(shown));

    std::string state = PrintMember(int64_t(shown), MembersOf(shown));
    state[0] = char(std::tolower(state[0]));
    const Style::Button* style = Style::ButtonOf(_kind);
    const std::string look = (style ? "button " : "") + _kind;
    if (const Ref<Sprite> sprite = Object()->Get<Sprite>(); sprite && !_kind.empty())
        for (const std::string& name : {look + " " + state, look + " normal", look, std::string()})
            if (name.empty() || Pictures::Find(name)) {
                sprite->SetPicture(name);
                break;
            }
    if (!style) return;

    const auto inState = style->inState.find(state);
    widget->SetInk(_ink ? *_ink : inState != style->inState.end() ? inState->second : style->color);
    const Ref<Stack> stack = Object()->Get<Stack>();
    if (!stack) return;
    // The two insets add up to the edge, pressed or not, so the contents move without changing
    // their room: edge 6 and drop 4 give 0 and 6, then 4 and 2.
    const float down = shown == ButtonState::Pressed ? style->drop : 0;
    if (shown == ButtonState::Disabled) stack->SetInset(0, 0);
    else stack->SetInset(down, style->edge - down);
}
