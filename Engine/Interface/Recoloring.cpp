/*
 * Repaints texels in place: each one with the hue of the old color moves by the difference between
 * the new color and the old, scaled by how pure it is compared with the old one.
 */
#include "Recoloring.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {
    using Parts = std::array<float, 3>;  // red, green and blue
    Parts PartsOf(const Color& color) { return {color.r, color.g, color.b}; }
    Parts PartsOf(const Texel& texel) { return {float(texel.r) / 255, float(texel.g) / 255, float(texel.b) / 255}; }

    // A color is so much of its hue's purest one, and so much of white. Lights have more white, shades less than none.
    float Purity(const Parts& color) { return std::ranges::max(color) - std::ranges::min(color); }
    bool HaveOneHue(const Parts& one, const Parts& other) {
        constexpr float gray = 0.1f, most = 0.15f;
        // So near to gray there is hardly a hue to compare, and the small purity would blow up the
        // division below.
        if (Purity(one) < gray) return false;
        for (size_t i = 0; i < one.size(); i++) {
            const auto place = [i](const Parts& color) { return (color[i] - std::ranges::min(color)) / Purity(color); };
            if (std::abs(place(one) - place(other)) > most) return false;
        }
        return true;
    }
}

void Recoloring::Change(std::vector<Texel>& texels, const Color& old, const Color& now) {
    const Parts from = PartsOf(old), to = PartsOf(now);
    for (Texel& texel : texels) {
        const Parts color = PartsOf(texel);
        if (!HaveOneHue(color, from)) continue;
        // From {1, 0, 0} to {0, 0, 1}, the shade {0.5, 0, 0} has a share of 0.5 and becomes {0, 0,
        // 0.5}.
        const float share = Purity(color) / Purity(from);
        const auto mixed = [&](size_t i) {
            return uint8_t(std::lround(255 * std::clamp(color[i] + share * (to[i] - from[i]), 0.f, 1.f)));
        };
        texel = {mixed(0), mixed(1), mixed(2), texel.a};
    }
}
