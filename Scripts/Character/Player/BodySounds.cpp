#include "BodySounds.h"

#include "Engine/Drawing/Surroundings.h"
#include "Ground.h"

void BodySounds::Step() {
    const Vector3 feet = Object()->Position();
    Hear("body/step/" + Ground::Below(feet), volume);
    Effects::Play("step", {feet, {}});
}

void BodySounds::HearLanding(const std::string& sound) const {
    const Vector3 feet = Object()->Position();
    if (Ground::Below(feet) != "water") return Hear(sound, volume);
    Effects::Play("splash", {{feet.x, Surroundings::OfScene().waterLevel, feet.z}});
}
