/*
 * Throws one meteorite at once on activation, then another after each random wait, until StopAll
 * ends the endless loop on deactivation.
 */
#include "MeteoriteRainController.h"

Routine MeteoriteRainController::Throw() {
    constexpr int reach = 50;  // meters
    while (true) {
        const Vector3 off{float(Random::Between(-reach, reach)), 0, float(Random::Between(-reach, reach))};
        Copy(sourceMeteorite, {throwPoint->Position() + off, throwPoint->Rotation(), parentMeteorite})->SetActive(true);
        co_await Seconds(Random::Between(shortest, longest));
    }
}
