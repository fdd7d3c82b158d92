#pragma once
#include <functional>

#include "NavigationMesh.h"

// A place that one gets into, but not out of again: ledges lead
// down from everywhere, up only where one can jump as high.
struct Trap {
    Vector3 place;
    float size = 0;  // square meters

    // For someone who begins at `start`, or falls from the sky
    // anywhere, and jumps so high. Where `isOpen` says no, nobody gets.
    static std::vector<Trap> Find(const NavigationMesh& mesh, const Vector3& start, float jump,
        const std::function<bool(const Vector3& place)>& isOpen, bool fromSky = false);
};

// Which of these places nobody gets to who begins at `start` and jumps so high.
std::vector<Vector3> OutOfReach(
    const NavigationMesh& mesh, const Vector3& start, float jump, const std::vector<Vector3>& places);
