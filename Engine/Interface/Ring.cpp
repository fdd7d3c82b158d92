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
    const int corners = Clamp(int(radius / 2), 24, 120);
    const auto corner = [&](int index, const std::pair<float, float>& step) {
        const float angle = 2 * std::numbers::pi_v<float> * float(index) / float(corners);
        return Brush::Corner{middle + Vector2{std::cos(angle), std::sin(angle)} * std::max(0.f, step.first),
            brush.color.WithAlpha(brush.color.a * step.second)};
    };
    for (size_t i = 0; i + 1 < std::size(steps); i++) {
        if (steps[i].second <= 0 && steps[i + 1].second <= 0) continue;
        for (int k = 0; k < corners; k++)
            brush.Shape(
                {corner(k, steps[i]), corner(k + 1, steps[i]), corner(k + 1, steps[i + 1]), corner(k, steps[i + 1])});
    }
}
