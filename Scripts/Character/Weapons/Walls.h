#pragma once
#include "Engine/Engine.h"

class DamageGetter;

// What is solid, and stops all that hurts: shots, bolts, flames, blades and blasts ask here whether something is
// between. People and loose things hide nobody.
class Walls {
public:
    static LayerMask Layers();
    // The first one on the way. What the way begins in doesn't count.
    static std::optional<Hit> Between(const Vector3& from, const Vector3& to);
    // Whether somebody is out of reach for what comes from there. What is no enemy, such as a wall itself, never is.
    static bool Cover(const DamageGetter& somebody, const Vector3& place, const Vector3& from);
};
