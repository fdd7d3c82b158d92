#pragma once
#include "ElementPlace.h"

// Roofs turn by themselves, until the player turns them: what they cover slopes down to its outer walls, and one goes on where the next one ends.
class RoofTurn {
public:
    static Quaternion Find(const PlacedElement& roof, const std::vector<PlacedElement>& others);
};
