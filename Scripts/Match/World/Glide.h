#pragma once
#include <cmath>

// How doors and platforms get to their end: gently at first,
// then quickly, then slower and slower, at any frame rate alike.
class Glide {
public:
    explicit Glide(float speed = 1) : _speed(speed) {}

    // What is left of the way so many seconds later, as a share of what was left before.
    float Advance(float seconds) {
        const float before = _passed;
        _passed += seconds;
        return IsOver() ? 0 : std::exp(-Haste * _speed * (_passed * _passed - before * before));
    }
    float Left() const { return std::exp(-Haste * _speed * _passed * _passed); }  // of the whole way
    bool IsOver() const { return _passed * _speed >= 1; }

private:
    static constexpr float Haste = 30;

    float _speed, _passed = 0;
};
