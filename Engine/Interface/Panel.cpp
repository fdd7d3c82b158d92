/*
 * Covers what a panel does beyond a plain widget: it darkens the screen behind it, tells whether a
 * point lies in its window, and hangs itself beside another widget.
 */
#include "Panel.h"

#include "Brush.h"
#include "InterfaceRoot.h"
#include "Style.h"
#include "WidgetTree.h"

Vector2 Panel::WindowSize() const { return InterfaceRoot::Above(*Object()).Size(); }

void Panel::SetClipOffset(Vector2 offset) {
    _clipOffset = offset;
    RedrawAll();
}

void Panel::Draw(Brush& brush) {
    if (scrim <= 0) return;
    const Vector2 dark = WindowSize() + Vector2{100, 100}, size = LocalSize();  // also while the panel is on its way
    // Centered on the panel and not on the screen: a panel 400 wide on a screen of 800 darkens
    // from -250 to 650 in its own coordinates.
    const Area area{(size.x - dark.x) / 2, (size.y - dark.y) / 2, dark.x, dark.y};
    brush.Sprite("plain", area, Style::ColorOf("ink").WithAlpha(scrim));
}

void Panel::OnResized() {
    if (clips) RedrawAll();
}

bool Panel::Shows(const Vector3& world) const {
    if (!clips) return true;
    const Vector3 place = Object()->ToLocal(world);
    const Vector2 half = LocalSize() / 2;
    // Places count from the middle of the panel. A window 200 wide with an offset of 30 shows from
    // -70 to 130.
    return std::abs(place.x - _clipOffset.x) <= half.x && std::abs(place.y - _clipOffset.y) <= half.y;
}

const Panel* Panel::PanelAbove() const {
    const Ref<SceneObject> above = Object()->Parent();
    const Ref<Widget> widget = above ? above->Get<Widget>() : nullptr;
    return widget ? widget->ItsPanel() : above ? above->GetAbove<Panel>().Get() : nullptr;
}

void Panel::OpenBeside(const Widget& widget, Side side, int layers) {
    SetDepth((PanelAbove() ? PanelAbove()->Depth() : 0) + layers);
    left = {{}, 0, 0};
    right = {{}, 1, 0};
    // What is shown has to be arranged before its height is read, and there must be at least one
    // widget inside.
    Resize();
    WidgetTree::Arranged();
    const Widget& shown = *Inside().front();
    const float height = float(shown.Height());

    const InterfaceRoot& root = InterfaceRoot::Above(*Object());
    const Vector2 screen = root.Size() / 2;
    // In units from the middle of the screen; `screen` is half its size.
    const auto place = [&](const Vector3& corner) { return root.ToPixels(corner) * root.UnitsPerPixel() - screen; };
    const auto corners = widget.WorldCorners();
    const bool fitsBelow = place(corners[0]).y - height > -screen.y;
    const bool fitsAbove = place(corners[1]).y + height < screen.y;
    // The wished side wins when it fits, then the other one. When neither fits, it hangs below.
    const bool below = side == Side::Below ? fitsBelow || !fitsAbove : !fitsAbove;
    // The panel's upper edge lies on the widget's lower edge, or its own height above the upper
    // one.
    top = below ? Anchor{{}, 0, 0} : Anchor{{}, 1, height};
    SetHeight(Length::Fixed(height));

    // What is wider than the widget may reach beyond the side of the screen.
    const auto its = shown.WorldCorners();
    // With half a screen of 400, a right edge at 430 gives a shift of -30 and a left edge at -420
    // one of 20.
    shift.x = std::max(0.f, -screen.x - place(its[0]).x) - std::max(0.f, place(its[2]).x - screen.x);
    Resize();
}
