#pragma once
#include "Engine/Maths/Pose.h"

// Where this machine's player begins and comes back: at a place
// that the map has for his mode and side, and where nobody stands.
class Respawn {
public:
    static Pose Find();
    // Somebody stands there who was in the room before him. So of two who begin there at once, only one goes elsewhere.
    static bool IsTaken(const Vector3& place);
};
