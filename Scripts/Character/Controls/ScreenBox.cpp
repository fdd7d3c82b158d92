/*
 * Turns a body in the world and a widget of the interface into rectangles in the same pixels,
 * counted from the middle of the screen, so that the two can be compared.
 */
#include "ScreenBox.h"

#include "Engine/Interface/Interface.h"
#include "Engine/Program/Window.h"

static Vector2 Half() { return {float(Window::Width()) / 2, float(Window::Height()) / 2}; }

std::optional<ScreenBox> ScreenBox::Of(const TargetableObject& target, const Camera& camera) {
    constexpr float far = 1e6f;
    // Starts inside out, so that the first corner sets all four edges.
    ScreenBox box{far, -far, far, -far};
    for (int corner = 0; corner < 8; corner++) {
        // Each bit of the number picks a side: corner 5 is 1 + 4, so x and z are +0.5 and y is
        // -0.5.
        const Vector3 out{corner & 1 ? 0.5f : -0.5f, corner & 2 ? 0.5f : -0.5f, corner & 4 ? 0.5f : -0.5f};
        const Vector3 seen = camera.ToScreen(target.Middle() + target.size * out);
        // One corner behind the camera is enough to give up the whole box.
        if (seen.z <= 0) return {};
        const Vector2 place = Vector2{seen.x, seen.y} - Half();
        box.left = std::min(box.left, place.x);
        box.right = std::max(box.right, place.x);
        box.bottom = std::min(box.bottom, place.y);
        box.top = std::max(box.top, place.y);
    }
    return box;
}

ScreenBox ScreenBox::Of(const Widget& widget) {
    const std::array<Vector3, 4> corners = widget.WorldCorners();
    const Vector2 low = widget.ItsRoot().ToPixels(corners[0]) - Half();
    const Vector2 high = widget.ItsRoot().ToPixels(corners[2]) - Half();
    return {low.x, high.x, low.y, high.y};
}
