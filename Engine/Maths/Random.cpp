/*
 * Draws 32 bits at a time from one 64-bit state and shapes them into floats, whole numbers and
 * points; each draw moves the state on, so an added or dropped call changes what later calls give.
 */
#include "Random.h"

#include <cmath>
#include <random>

void RandomSequence::Seed(uint64_t seed) {
    _state = seed * 2 + 0x9E3779B97F4A7C15;
    Next();
}

// A permuted congruential generator: small, quick, and the same everywhere.
uint32_t RandomSequence::Next() {
    const uint64_t state = _state;
    _state = state * 6364136223846793005 + 1442695040888963407;
    const auto mixed = uint32_t(((state >> 18) ^ state) >> 27), turn = uint32_t(state >> 59);
    // Turns the bits right by 0 to 31 places. The mask makes the left shift 0 when turn is 0,
    // since a shift by 32 is undefined.
    return mixed >> turn | mixed << (-turn & 31);
}

// The upper 24 bits fit a float exactly, and the greatest, 16777215, gives exactly 1.
float RandomSequence::Share() { return float(Next() >> 8) / 16777215.f; }
float RandomSequence::Fraction(float lowest, float highest) { return std::lerp(lowest, highest, Share()); }
int64_t RandomSequence::Whole(int64_t lowest, int64_t beyond) {
    if (beyond <= lowest) return lowest;
    // Unsigned, so that a range wider than int64_t can hold doesn't overflow.
    const uint64_t range = uint64_t(beyond) - uint64_t(lowest);
    const uint64_t drawn = range >> 32 ? uint64_t(Next()) << 32 | Next() : Next();
    return lowest + int64_t(drawn % range);
}

Vector3 RandomSequence::InSphere() {
    while (true) {
        const Vector3 place{Between(-1.f, 1.f), Between(-1.f, 1.f), Between(-1.f, 1.f)};
        if (place.SquaredLength() <= 1) return place;
    }
}

RandomSequence& Random::Shared() {
    static RandomSequence shared(std::random_device{}());
    return shared;
}
