#pragma once
#include <cmath>

// How doors and platforms get to their end: gently at first, then quickly, then slower and slower, at any frame rate alike.
class Glide {
public:
    explicit Glide(float speed = 1) : _speed(speed) {}

    // What is left of the way so many seconds later, as a share of what was left before.
    float Advance(float seconds) {
        constexpr float haste = 30;
        const float before = _passed;
        _passed += seconds;
        return IsOver() ? 0 : std::exp(-haste * _speed * (_passed * _passed - before * before));
    }
    bool IsOver() const { return _passed * _speed >= 1; }

private:
    float _speed, _passed = 0;
};
