/*
 * Keeps the size, place and look of a widget and marks what no longer holds when one of them
 * changes. Setters clear flags and leave the work to WidgetTree. When active, the getters for
 * size, panel and root call WidgetTree::Arranged() first, so they read settled values; an inactive
 * widget works them out from its own lengths and contents or from the objects above it.
 */
#include "Widget.h"

#include "InterfaceRoot.h"
#include "Layout.h"
#include "Panel.h"
#include "Stack.h"
#include "WidgetTree.h"

void Widget::OnActivated() {
    _placed = _arranged = _drawn = false;
    _wanted[0] = _wanted[1] = {};  // it may have been written to meanwhile
    Object()->Watch(*this);
    WidgetTree::Enter(*this);
    for (const Ref<WidgetLook>& look : Object()->GetAll<WidgetLook>()) look->Show();
}

void Widget::OnDeactivated() {
    Object()->Unwatch(*this);
    WidgetTree::Leave(*this);
}

const std::vector<Widget*>& Widget::Inside() const {
    if (IsActive()) WidgetTree::Arranged();
    return _inside;
}

// ---------------------------------------------------------------- size

Vector2 Widget::LocalSize() const {
    if (IsActive()) {
        WidgetTree::Arranged();
        return _size;
    }
    const bool isWide = _width.kind == Length::Kind::Fixed, isHigh = _height.kind == Length::Kind::Fixed;
    // A fixed width is the room that the contents get; without one they are asked as if there were
    // no limit.
    const Vector2 contents = Contents(isWide ? _width.value : Layout::Unlimited);
    return {isWide ? _width.value : contents.x, isHigh ? _height.value : contents.y};
}
int Widget::Width() const { return int(Round(LocalSize().x)); }
int Widget::Height() const { return int(Round(LocalSize().y)); }

void Widget::SetWidth(const Length& width) {
    if (_width == width) return;
    _width = width;
    Resize();
}
void Widget::SetHeight(const Length& height) {
    if (height.kind == Length::Kind::Share) throw BadValue("a height is no share; hold the top and the bottom instead");
    if (_height == height) return;
    _height = height;
    Resize();
}

std::array<Vector3, 4> Widget::WorldCorners() const {
    const Vector2 half = LocalSize() / 2;
    const Pose& pose = Object()->WorldPose();
    // Counted from the middle, so 100 by 40 has its corners at 50 and 20 to each side before the
    // pose is applied.
    return {pose.Point({-half.x, -half.y, 0}), pose.Point({-half.x, half.y, 0}), pose.Point({half.x, half.y, 0}),
        pose.Point({half.x, -half.y, 0})};
}

Vector2 Widget::Contents(float) const { return {}; }

// Everything above may get another size from it.
void Widget::Resize() {
    _drawn = false;
    // An inactive widget needs no more: OnActivated clears the other flags and the remembered
    // sizes.
    if (!IsActive()) return;
    for (Widget* widget = this; widget; widget = widget->_above) {
        widget->_arranged = false;
        // The remembered sizes go along with the flag all the way up, or a widget above would go
        // on with one that was measured from the old contents.
        widget->_wanted[0] = widget->_wanted[1] = {};
    }
    WidgetTree::Rearrange();
}

void Widget::Slide(Vector2 way) {
    // Only the difference is added: after a slide of 10, one of 4 moves it by -6, and one of 0
    // takes it back to its place.
    const Vector2 step = way - _slide;
    _slide = way;
    Object()->SetLocalPosition(Object()->LocalPosition() + Vector3{step.x, step.y, 0});
}

void Widget::RefreshAnchors() {
    _placed = false;
    Resize();
    if (IsActive()) WidgetTree::Arranged();
}
void Widget::RefreshAllAnchors() {
    for (Widget* widget : WidgetTree::Arranged()) {
        widget->_placed = widget->_arranged = false;
        widget->_wanted[0] = widget->_wanted[1] = {};
    }
    WidgetTree::Rearrange();
    // Arranged a second time at once, so that callers find the new places on return.
    WidgetTree::Arranged();
}

// ---------------------------------------------------------------- look

Color Widget::Color() const { return _colored ? _color : _shownInk.WithAlpha(_color.a); }

void Widget::SetColor(const ::Color& color) {
    _color = color;
    _colored = true;
    Redraw();
}
void Widget::SetAlpha(float alpha) {
    // Leaves _colored alone, so a widget that takes its ink from above can fade and still follow
    // that ink.
    _color.a = alpha;
    Redraw();
}
void Widget::SetInk(const std::optional<::Color>& ink) { _ink = ink; }

void Widget::SetDepth(int depth) {
    _depth = depth;
    WidgetTree::Reorder();
}

void Widget::RedrawAll() {
    Redraw();
    // Reads _inside itself and not Inside(), which would have the tree arranged first.
    for (Widget* widget : _inside) widget->RedrawAll();
}

const Panel* Widget::ItsPanel() const {
    if (!IsActive()) return Object()->GetAbove<Panel>().Get();
    WidgetTree::Arranged();
    return _panel;
}
const InterfaceRoot& Widget::ItsRoot() const {
    if (!IsActive()) return InterfaceRoot::Above(*Object());
    WidgetTree::Arranged();
    return *_root;
}
