#pragma once
#include <functional>

#include "Engine/Maths/Vector.h"
#include "Engine/Time/RunState.h"

// What stands behind a wall sounds dull, and softer. The game says what a wall is; without that all stands in the open.
struct SoundWalls {
    static inline std::function<bool(const Vector3& ears, const Vector3& place)> isBetween;
    BEGINS_ANEW(isBetween)
};
