#pragma once
#include <cmath>
#include <cstdint>
#include <limits>

inline constexpr float Degrees = 57.29577951308232f;  // in one radian

template <class T>
constexpr T Clamp(T value, T lowest, T highest) {
    return value < lowest ? lowest : highest < value ? highest : value;
}
constexpr float Clamp01(float value) { return Clamp(value, 0.f, 1.f); }

// The share is held between 0 and 1.
constexpr float Lerp(float from, float to, float share) { return from + (to - from) * Clamp01(share); }

// A value halfway between two whole numbers goes to the even one.
inline float Round(float value) { return std::nearbyint(value); }
inline double Round(double value) { return std::nearbyint(value); }

// Cuts the fraction. What no whole number can say (infinity, not a number, too large) is 0.
template <class Whole = int>
constexpr Whole ToWhole(double value) {
    constexpr double lowest = double(std::numeric_limits<Whole>::min());
    constexpr double beyond = double(std::numeric_limits<Whole>::max() / 2 + 1) * 2;
    return value > lowest - 1 && value < beyond ? Whole(value) : Whole(0);
}
