#pragma once
#include <cmath>
#include <cstdint>

// What looks like chance but is the same in every build: 0 to 1 for three whole numbers.
inline float Chance(int64_t x, int64_t y, int64_t z) {
    uint32_t mixed = uint32_t(x * 374761393 + y * 668265263 + z * 2147483647);
    mixed = (mixed ^ mixed >> 13) * 1274126177;
    return float(double(mixed ^ mixed >> 16) / 4294967296.0);
}

// Halves go up, also below zero.
inline int RoundUp(float value) { return int(std::floor(value + 0.5f)); }
