#pragma once
#include "Engine/Maths/Vector.h"

// Where somebody begins who walks through the map that he builds: as near as he finds room to the middle of what he sees of it.
class WalkBegin {
public:
    static Vector3 Find();
};
