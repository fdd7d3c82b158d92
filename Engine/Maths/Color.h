/*
 * Color arithmetic in which opacity is reckoned like the other three parts.
 */
#pragma once
#include "Numbers.h"

// Red, green, blue and how opaque, each 0 to 1; light may be stronger than 1.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    static const Color White, Black, Clear;

    constexpr Color operator*(float k) const { return {r * k, g * k, b * k, a * k}; }
    constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr Color operator+(const Color& o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
    constexpr bool operator==(const Color& o) const = default;
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    // The share is held between 0 and 1, so 1.5 gives `to`; the parts themselves may exceed 1.
    static constexpr Color Lerp(const Color& from, const Color& to, float share) {
        return from * (1 - Clamp01(share)) + to * Clamp01(share);
    }
};

// Defined out here because Color is still incomplete within its own braces.
inline constexpr Color Color::White{1, 1, 1, 1}, Color::Black{0, 0, 0, 1}, Color::Clear{0, 0, 0, 0};
