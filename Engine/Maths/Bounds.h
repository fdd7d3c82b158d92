/*
 * A box held as two opposite corners, whose test for a place rests on clamping that place into it.
 */
#pragma once
#include <algorithm>

#include "Vector.h"

// A box along the axes.
struct Bounds {
    Vector3 lowest, highest;

    static Bounds Around(const Vector3& middle, const Vector3& size) { return {middle - size / 2, middle + size / 2}; }
    Vector3 Middle() const { return (lowest + highest) / 2; }
    Vector3 Size() const { return highest - lowest; }
    Vector3 Closest(const Vector3& place) const {
        return {Clamp(place.x, lowest.x, highest.x), Clamp(place.y, lowest.y, highest.y),
            Clamp(place.z, lowest.z, highest.z)};
    }
    // The border belongs to it: for x from 0 to 2, 2 is inside, while 2.5 leaves 0.25.
    bool Contains(const Vector3& place) const { return (Closest(place) - place).SquaredLength() == 0; }
    // Only widens, so the corners it starts with stay inside.
    void Include(const Vector3& place) {
        lowest = {std::min(lowest.x, place.x), std::min(lowest.y, place.y), std::min(lowest.z, place.z)};
        highest = {std::max(highest.x, place.x), std::max(highest.y, place.y), std::max(highest.z, place.z)};
    }
};
