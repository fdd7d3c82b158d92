/*
 * Turns the view's window, range and position into shares of the contents, which both drawing and
 * dragging use.
 */
#include "ScrollBar.h"

#include "Brush.h"
#include "Panel.h"

void ScrollBar::OnAfterUpdates() {
    if (!view) return;
    // The range is what goes beyond the window: 200 in sight and a range of 600 make a handle of a
    // quarter.
    const float window = view->Object()->Get<Panel>()->LocalSize().y, all = window + view->Range().y;
    const float from = all > 0 ? view->Position().y / all : 0, part = all > 0 ? window / all : 1;
    if (from == _from && part == _part) return;
    _from = from;
    _part = part;
    Redraw();
}

void ScrollBar::OnDrag(Vector2 units) {
    if (!IsActive() || !view || _part <= 0) return;
    const Vector2 before = view->Position();
    // With that quarter, 10 units down scroll by 40.
    view->SetPosition({before.x, before.y - units.y / _part});
}

void ScrollBar::Draw(Brush& brush) {
    if (_part >= 1) return;  // all is in sight
    const Vector2 size = LocalSize();
    brush.Sprite("scroll track", {0, 0, size.x, size.y});
    brush.Sprite("scroll handle", {0, size.y * _from, size.x, size.y * _part});
}
