#pragma once
#include "Engine/Engine.h"

// What lies below a place of the map: the ground, a floor or a roof, whichever is highest.
class Land {
public:
    static std::optional<Vector3> Below(const Vector3& place);
    static std::optional<Vector3> DryBelow(const Vector3& place);  // none where the sea is
    // Nobody comes down to the meter: who lands on a quay's edge drowns.
    static bool IsDryAround(const Vector3& place);
};
