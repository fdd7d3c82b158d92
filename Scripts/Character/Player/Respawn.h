#pragma once
#include "Engine/Maths/Pose.h"

// Where this machine's player begins and comes back: at a place that the map has for his mode and side, and where nobody stands.
class Respawn {
public:
    static Pose Find();
};
