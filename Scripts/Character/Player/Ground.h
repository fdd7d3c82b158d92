#pragma once
#include "Engine/Engine.h"

// What things are made of, for all that strikes them or steps on them: "wood",
// "grass", as the effects impact-... and the sounds of steps are called.
class Ground {
public:
    static std::string MaterialOf(const Hit& hit);
    static std::string Below(const Vector3& feet);
};
