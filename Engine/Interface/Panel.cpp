#include "Panel.h"

#include "Brush.h"
#include "InterfaceRoot.h"
#include "Style.h"

Vector2 Panel::WindowSize() const { return InterfaceRoot::Above(*Object()).Size(); }

void Panel::SetClipOffset(Vector2 offset) {
    _clipOffset = offset;
    RedrawAll();
}

void Panel::Draw(Brush& brush) {
    if (scrim <= 0) return;
    const Vector2 screen = WindowSize(), size = LocalSize();
    brush.Sprite("plain", {(size.x - screen.x) / 2, (size.y - screen.y) / 2, screen.x, screen.y}, Style::ColorOf("ink").WithAlpha(scrim));
}

void Panel::OnResized() {
    if (clips) RedrawAll();
}

bool Panel::Shows(const Vector3& world) const {
    if (!clips) return true;
    const Vector3 place = Object()->ToLocal(world);
    const Vector2 half = LocalSize() / 2;
    return std::abs(place.x - _clipOffset.x) <= half.x && std::abs(place.y - _clipOffset.y) <= half.y;
}

const Panel* Panel::PanelAbove() const { return Object()->Parent() ? Object()->Parent()->GetAbove<Panel>().Get() : nullptr; }
