/*
 * Reckons place and size anew after the updates of a frame, so they fall back to 0 and 1 once no
 * window stands there.
 */
#include "BesideWindow.h"

#include "MenuController.h"

void BesideWindow::OnAfterUpdates() {
    constexpr float gap = 16, smallest = 0.6f;
    const float top = Object()->ToLocal(_contents->WorldCorners()[1]).y;  // it stays there
    float middle = 0, size = 1;
    if (const Ref<Widget> window = _gestures->Object()->IsActive() ? _gestures : MenuController::SideWindow()) {
        const float from = Right(*_map) + gap, to = Left(*window) - gap;
        // From -200 to 150 with contents 500 wide, size is 0.7 and middle is 150 - 175 = -25.
        size = Clamp((to - from) / std::max(1.f, float(_contents->Width())), smallest, 1.f);
        middle = std::min(0.f, to - float(_contents->Width()) * size / 2);
    }
    // Scaling moves the top edge from top to top * size; this adds the rest back.
    Object()->SetLocalPosition({std::round(middle), std::round(top * (1 - size)), 0});
    Object()->SetLocalScale(Vector3::One * size);
}
