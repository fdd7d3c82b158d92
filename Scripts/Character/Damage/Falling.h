#pragma once
#include <string>

#include "Engine/Maths/Vector.h"

// How hard the last hit throws its victim, in meters a second: the stronger it was, the further; blasts also lift him.
class Falling {
public:
    static bool IsBlast(const std::string& weapon);  // that kills
    static Vector3 PushOf(const std::string& weapon, float damage, const Vector3& away);
};
