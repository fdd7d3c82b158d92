/*
 * Plays the sounds and effects of a figure's movements at its feet or hands. What is heard depends
 * on the ground below and on the weapon held, and in water a splash takes the place of the landing
 * sound.
 */
#include "BodySounds.h"

#include "Engine/Drawing/Surroundings.h"
#include "Ground.h"
#include "PlayerManager_2.h"
#include "Weapon.h"

void BodySounds::Step() {
    const Vector3 feet = Object()->Position();
    Hear("body/step/" + Ground::Below(feet), volume);
    Effects::Play("step", {feet, {}});
}

void BodySounds::Foam() {
    const Vector3 feet = Object()->Position();
    // Keeps the place of the feet but takes the height of the water, so the foam floats on top.
    Effects::Play("swimmer", {{feet.x, Surroundings::OfScene().waterLevel, feet.z}, Object()->Rotation()});
}

void BodySounds::HearWeapon(const std::string& beat) const {
    const Ref<PlayerManager_2> somebody = Object()->GetAbove<PlayerManager_2>();
    const Ref<Weapon> weapon = somebody ? somebody->currWeapon : nullptr;
    // Without a weapon the common handling sounds are used.
    Hear((weapon ? weapon->Controller()->handling : "weapons/handling") + "/" + beat);
}

void BodySounds::HearLanding(const std::string& sound, float loudness) const {
    const Vector3 feet = Object()->Position();
    if (Ground::Below(feet) != "water") return Hear(sound, loudness);
    const Ref<PlayerManager_2> somebody = Object()->GetAbove<PlayerManager_2>();
    const bool isMine = somebody && somebody->isMine() && !somebody->dead();
    // Only for the living player who sees through his own eyes; others get the splash seen from
    // outside.
    const bool isAroundEyes = isMine && somebody->camera_mode == PlayerManager_2::FirstPerson;
    Effects::Play(isAroundEyes ? "splash-own" : "splash", {{feet.x, Surroundings::OfScene().waterLevel, feet.z}});
}
