#pragma once
#include "Engine/Events/ActionList.h"
#include "TouchNotices.h"
#include "Widget.h"

enum class ButtonState { Normal, Hover, Pressed, Disabled, Chosen };
DESCRIBE_ENUM(ButtonState, (Normal, Hover, Pressed, Disabled, Chosen))

// Runs its actions when it is clicked. The sprite beside it shows its state: by
// the picture "KIND STATE" where there is one, and by a color. It can be clicked
// where its object has a touch area. While it is disabled it ignores every touch.
class Button : public Component, public TouchNotices, public WidgetLook {
public:
    ActionList onClick;
    float fade = 0;  // seconds from one color to the next

    void Click();  // as if the player did

    const std::string& Kind() const { return _kind; }
    void SetKind(const std::string& kind);
    ButtonState State() const;
    void SetState(ButtonState state);  // Disabled: also disables it
    bool IsChosen() const { return _chosen; }
    void SetChosen(bool chosen);  // such as the tab whose page is open; it looks like that while it is disabled, too

    // Of the widget beside it. Without any, that keeps its own color.
    Color ColorIn(ButtonState state) const { return _colors.empty() ? Color::White : _colors[size_t(state)]; }
    void SetColorIn(ButtonState state, const Color& color);
    void SetInk(const Color& ink);  // of its contents, in place of its kind's

private:
    void OnActivated() override { Show(); }
    void OnDeactivated() override;
    void OnFrame() override;
    void OnPress(bool pressed) override;
    void OnHover(bool hovered) override;
    void OnClick() override;
    void Show() override;
    void ShowPicture(ButtonState shown);

    std::string _kind;
    bool _chosen = false, _pressed = false, _hovered = false;
    ButtonState _shown = ButtonState::Normal;
    std::vector<Color> _colors;
    std::optional<Color> _ink;
    Color _from;
    float _faded = 1;

    DESCRIBE(Button, (Component),
        (onClick, fade, Click, Kind, SetKind, State, SetState, IsChosen, SetChosen, ColorIn, SetColorIn),
        (_kind, _chosen, _pressed, _hovered, _shown, _colors, _ink))
};
