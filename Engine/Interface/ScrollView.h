#pragma once
#include "TouchNotices.h"
#include "Widget.h"

class Panel;

// Scrolls what is in the panel beside it: its own object moves, and the panel's window stays where it is.
// What can be seen ranges from the upper left of the active widgets in it to their lower right. It opens there.
class ScrollView : public Component {
public:
    Vector2 margin;  // free room around the contents

    // How far it is scrolled, to the right and down, and how far it can be.
    Vector2 Position() const;
    void SetPosition(Vector2 position);
    Vector2 Range() const;
    void Reset();
    void ScrollTo(Vector2 position);  // smoothly
    void GlideOn(Vector2 speed);      // units a second, ever slower

private:
    struct Bounds {
        Vector2 from, to;  // lower left and upper right, seen from its object
        bool found = false;
    };
    Bounds Measure() const;
    void Enclose(const std::vector<Widget*>& widgets, Bounds& bounds, int levels) const;
    Vector2 Start(const Bounds& bounds) const;  // the window's middle when nothing is scrolled
    Ref<Panel> ItsPanel() const;
    void OnFirstRun() override;
    void OnFrame() override;

    std::optional<Vector2> _goal;
    float _haste = 0;  // the part of the way that it would make in a second
    bool _placed = false;

    DESCRIBE(ScrollView, (Component), (margin, Position, SetPosition, Range, Reset, ScrollTo))
};

// Scrolls a view when its object is dragged, or touched by the mouse wheel. Thrown by a finger, it glides on.
class DragScroll : public Component, public TouchNotices {
public:
    static constexpr float Threshold = 8;  // units; a shorter way is still a click

    Ref<ScrollView> view;  // the one that it is in, if none is named

private:
    void OnCreated() override;
    void OnPress(bool pressed) override;
    void OnDrag(Vector2 units) override;
    void OnWheel(float notches) override;

    Vector2 _way, _speed;
    double _moved = 0;  // when

    DESCRIBE(DragScroll, (Component), (view))
};
