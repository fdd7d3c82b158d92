#pragma once
#include "Engine/Maths/Bounds.h"

// What shots and blows leave on surfaces.
class Marks {
public:
    // When a thing goes, all that is on it goes too. It would stay in the air.
    static void Wipe(const Bounds& space);
};
