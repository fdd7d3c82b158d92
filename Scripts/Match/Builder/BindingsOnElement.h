#pragma once
#include "ElementPlace.h"

// The magnet: what stands anywhere joins another one of its kind without a gap, at its side or on top of it, when it
// comes near. What stands on the grid needs none.
class BindingsOnElement {
public:
    static constexpr float maxDistance = 1;  // meters that it draws

    // The place beside the nearest one; none when there is none near enough, or when the magnet is off.
    static std::optional<Vector3> FindingNearBindings(
        const PlacedElement& element, const std::vector<PlacedElement>& others);
};
