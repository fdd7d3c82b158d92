/*
 * Plays a step sound picked by the ground below the object, and the step effect at its position.
 */
#include "BodySounds.h"

#include "Ground.h"

void BodySounds::Step() {
    const Vector3 feet = Object()->Position();
    Hear("body/step/" + Ground::Below(feet), volume);
    Effects::Play("step", {feet, {}});
}
