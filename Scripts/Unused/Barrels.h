/*
 * Picks a barrel from 0 to count - 1, or All when they fire together.
 */
#pragma once
#include "Engine/Maths/Random.h"

enum class RandomShootMode { Random, Rotation, SameTime };

// Which barrel of a weapon that has several fires next.
class Barrels {
public:
    static constexpr int All = -1;

    Barrels(int count, RandomShootMode mode) : _count(count), _mode(mode) {}
    int Next() {
        if (_mode == RandomShootMode::SameTime) return All;
        // Starting from -1, three barrels in Rotation give 0, 1, 2, 0. The count must be above 0
        // here.
        return _current = _mode == RandomShootMode::Random ? Random::Between(0, _count) : (_current + 1) % _count;
    }

private:
    int _count, _current = -1;
    RandomShootMode _mode;
};
