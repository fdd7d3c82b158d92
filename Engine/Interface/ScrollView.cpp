/*
 * Scrolls by moving its own object one way and the clip offset of the panel beside it the other.
 * Positions are derived anew from the measured bounds of the widgets, so they follow changes of
 * the layout. A goal is neared frame by frame through the same SetPosition that drags and the
 * wheel use; without a goal, a frame only brings back a view that stands too far.
 */
#include "ScrollView.h"

#include "Engine/Time/Time.h"
#include "Panel.h"
#include "Touches.h"

Ref<Panel> ScrollView::ItsPanel() const { return Object()->Get<Panel>(); }

ScrollView::Bounds ScrollView::Measure() const {
    Bounds bounds;
    const Ref<Panel> panel = ItsPanel();
    if (!panel) return bounds;
    Enclose(panel->Inside(), bounds, 2);
    // What fits needs no free room: nobody scrolls there.
    const Vector2 size = bounds.to - bounds.from, window = panel->LocalSize();
    // Contents 300 wide in a window of 200 become 320 with a margin of 10. The half unit keeps
    // rounding from making what just fits scrollable.
    const Vector2 around{size.x > window.x + 0.5f ? margin.x : 0, size.y > window.y + 0.5f ? margin.y : 0};
    bounds.from = bounds.from - around;
    bounds.to += around;
    return bounds;
}

// The second level is that of rows that a grid lays out. What stands out of them, such as badges, doesn't count.
void ScrollView::Enclose(const std::vector<Widget*>& widgets, Bounds& bounds, int levels) const {
    for (const Widget* widget : widgets) {
        const auto corners = widget->WorldCorners();
        const Vector3 a = Object()->ToLocal(corners[0]), b = Object()->ToLocal(corners[2]);
        // The first widget sets the bounds; otherwise the zero point would count as contents too.
        if (!bounds.found) bounds = {{a.x, a.y}, {b.x, b.y}, true};
        bounds.from = {std::min(bounds.from.x, a.x), std::min(bounds.from.y, a.y)};
        bounds.to = {std::max(bounds.to.x, b.x), std::max(bounds.to.y, b.y)};
        // A panel that clips hides what goes beyond it, so its own corners are enough.
        if (const auto* panel = dynamic_cast<const Panel*>(widget); levels > 1 && (!panel || !panel->clips))
            Enclose(widget->Inside(), bounds, levels - 1);
    }
}

Vector2 ScrollView::Start(const Bounds& bounds) const {
    // The y axis points up here: a window 200 high over contents from -300 to 50 starts with its
    // middle at 50 - 100 = -50.
    const Vector2 half = ItsPanel()->LocalSize() / 2;
    const bool isWide = bounds.from.x < -half.x - 0.5f || bounds.to.x > half.x + 0.5f;
    const bool isHigh = bounds.from.y < -half.y - 0.5f || bounds.to.y > half.y + 0.5f;
    // What fits stays where the layout puts it.
    return {isWide ? bounds.from.x + half.x : 0, isHigh ? bounds.to.y - half.y : 0};
}

Vector2 ScrollView::Range() const {
    const Bounds bounds = Measure();
    if (!bounds.found) return {};
    const Vector2 beyond = bounds.to - bounds.from - ItsPanel()->LocalSize();
    return {std::max(0.f, beyond.x), std::max(0.f, beyond.y)};
}

Vector2 ScrollView::Position() const {
    const Bounds bounds = Measure();
    if (!bounds.found) return {};
    const Vector2 way = ItsPanel()->ClipOffset() - Start(bounds);
    return {way.x, -way.y};
}

void ScrollView::SetPosition(Vector2 position) {
    const Bounds bounds = Measure();
    if (!bounds.found) return;
    // Keeps the first run from resetting a position that was set before it.
    _placed = true;
    const Vector2 range = Range(), start = Start(bounds);
    const Vector2 window{start.x + Clamp(position.x, 0.f, range.x), start.y - Clamp(position.y, 0.f, range.y)};
    const Vector2 way = window - ItsPanel()->ClipOffset();
    if (way == Vector2()) return;
    // The object goes back by as much as the window goes on, so the window stays in place on the
    // screen.
    Object()->SetLocalPosition(Object()->LocalPosition() - Vector3{way.x, way.y, 0});
    ItsPanel()->SetClipOffset(window);
}

void ScrollView::Reset() {
    _goal.reset();
    SetPosition({});
}
void ScrollView::ScrollTo(Vector2 position) {
    _goal = position;
    _haste = 12;
}
void ScrollView::GlideOn(Vector2 speed) {
    _haste = 4;
    // The first frames cover about haste times the way in a second, so dividing by it makes the
    // glide begin at the given speed: 800 leads to a goal 200 away.
    _goal = Position() + speed / _haste;
}

void ScrollView::OnFirstRun() {
    if (!_placed) Reset();
}

// What is in it may have become shorter, and would be out of sight.
static void StayInside(ScrollView& view) {
    constexpr float inexact = 0.5f;
    const Vector2 position = view.Position(), beyond = position - view.Range();
    if (beyond.x > inexact || beyond.y > inexact) view.SetPosition(position);
}

void ScrollView::OnFrame() {
    if (!_goal) return StayInside(*this);
    const Vector2 way = *_goal - Position();
    const bool arrives = way.Length() < 1;
    const Vector2 before = Position();
    SetPosition(arrives ? *_goal : before + way * Clamp01(Time::RealDelta() * _haste));
    // SetPosition clamps, so a goal out of range is never reached; standing still ends the way as
    // well.
    if (arrives || Position() == before) _goal.reset();
}

void DragScroll::OnCreated() {
    if (!view) view = Object()->GetAbove<ScrollView>();
}
void DragScroll::OnPress(bool pressed) {
    constexpr double rest = 0.05;  // seconds without a move: he holds it
    if (!view || !view->IsActive()) return;
    const bool swipes = _way.Length() >= Threshold && Touches::CurrentScheme() == Touches::Scheme::Touch;
    if (pressed) view->ScrollTo(view->Position());  // a finger stops it
    else if (swipes && Time::Real() - _moved < rest) view->GlideOn(_speed);
    _way = _speed = {};
}

void DragScroll::OnDrag(Vector2 units) {
    if (!view || !view->IsActive()) return;
    _way += units;
    // Moves are added with their signs, so trembling in place stays below the threshold. Until
    // then nothing scrolls.
    if (_way.Length() < Threshold) return;
    // The contents follow the finger: dragging up scrolls down.
    const Vector2 before = view->Position(), way{-units.x, units.y};
    view->SetPosition(before + way);
    _speed = (_speed + way / std::max(Time::RealDelta(), 0.001f)) / 2;  // fingers tremble
    _moved = Time::Real();
    // A view that can't scroll leaves the click to what is under the finger.
    if (!(view->Range() == Vector2())) Touches::CancelClick();
}

void DragScroll::OnWheel(float notches) {
    if (!view || !view->IsActive()) return;
    const Vector2 range = view->Range(), before = view->Position();
    const float way = -notches * 72;
    // The wheel scrolls sideways only when there is nothing to scroll up or down.
    view->SetPosition(range.y > 0 ? Vector2{before.x, before.y + way} : Vector2{before.x + way, before.y});
}
