/*
 * Draws concentric bands of four-cornered shapes between the distances in a table of opacities,
 * whose differing corner colors make the soft edges and the veil.
 */
#include "Ring.h"

#include <numbers>

#include "Brush.h"

void Ring::Draw(Brush& brush) {
    constexpr float soft = 1.5f, far = 2000;  // units; the screen ends before that
    const Vector2 middle = LocalSize() / 2;
    const float radius = middle.x, half = thickness / 2;
    // How opaque it is at which distance from its middle.
    const std::pair<float, float> steps[] = {{radius - half - soft, 0}, {radius - half, 1}, {radius + half, 1},
        {radius + half + soft, veil}, {radius + far, veil}};
    // A radius of 100 gives 50 corners; small rings keep 24, and large ones stop at 120.
    const int corners = Clamp(int(radius / 2), 24, 120);
    const auto corner = [&](int index, const std::pair<float, float>& step) {
        const float angle = 2 * std::numbers::pi_v<float> * float(index) / float(corners);
        const Vector2 way{std::cos(angle), std::sin(angle)};
        const ::Color color = brush.color.WithAlpha(brush.color.a * step.second);
        // In a small, thick ring the inner distances fall below 0, which would put corners on the
        // opposite side.
        return Brush::Corner{middle + way * std::max(0.f, step.first), color};
    };
    for (size_t i = 0; i + 1 < std::size(steps); i++) {
        const auto &from = steps[i], &to = steps[i + 1];
        if (from.second <= 0 && to.second <= 0) continue;
        for (int k = 0; k < corners; k++)
            brush.Shape({corner(k, from), corner(k + 1, from), corner(k + 1, to), corner(k, to)});
    }
}
