#pragma once
#include "ElementPlace.h"

// Roofs fit together by themselves: they slope down to the outer walls, one goes on where the next one ends, and over
// wide houses those in the middle lie higher. What the player has turned keeps its angle.
class RoofFit {
public:
    // roof: over its cell, on the walls.
    static Pose Find(const PlacedElement& roof, const std::vector<PlacedElement>& others);
};
