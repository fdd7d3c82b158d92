#pragma once
#include "Widget.h"

// A layer of widgets that is drawn and touched as one: over all panels of lower depth. It
// fills the widget above it or the screen. One that clips shows nothing beyond its window;
// the window keeps its place when the object is moved and the clip offset moved back.
class Panel : public Widget {
public:
    bool clips = false;
    float scrim = 0;  // darkens the screen behind it

    Panel() {
        SetWidth(Length::Fill());
        SetHeight(Length::Fill());
    }

    Vector2 WindowSize() const;  // of the screen, in units
    float ViewWidth() const { return LocalSize().x; }
    Vector2 ClipOffset() const { return _clipOffset; }
    void SetClipOffset(Vector2 offset);
    bool Shows(const Vector3& world) const;  // nothing is there outside its window

    const Panel* PanelAbove() const;
    // For lists and hints: hangs what it shows under a widget or over it,
    // whichever leaves it on the screen, and over all panels below so many.
    enum class Side { Below, Above };
    void OpenBeside(const Widget& widget, Side side, int layers = 1);

private:
    void Draw(Brush& brush) override;
    void OnResized() override;

    Vector2 _clipOffset;

    DESCRIBE(Panel, (Widget), (clips, scrim, WindowSize, ViewWidth, ClipOffset, SetClipOffset), (_clipOffset))
};
