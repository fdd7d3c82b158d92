#pragma once
#include "Engine/Maths/Vector.h"

class WeaponController;

// A shot is three sounds: what moves in the weapon, the bang, and the echo, which tells a hall from the open.
// Its empty case lands half a second later.
class ShotSound {
public:
    static void Play(const WeaponController& weapon, const Vector3& muzzle);
    // The shot of somebody else whistles where it comes nearest to the player's ears, and the music feels it.
    static void PassBy(const Vector3& muzzle, const Vector3& target);
    static void GlanceOff(const struct Hit& hit);  // now and then, from what is hard

private:
    static bool IsUnderRoof(const Vector3& place);
};
