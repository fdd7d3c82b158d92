/*
 * Raises the darkness towards a goal that a win lifts from 0.2 to 1, and spreads it over sun,
 * surroundings, lamps and sky.
 */
#include "Nightfall.h"

#include "Engine/Time/Time.h"
#include "HamsterInvasionController.h"

void Nightfall::OnFrame() {
    constexpr float dusk = 0.2f, slowly = dusk / 600, quickly = 1 / 9.f;  // shares of the night in a second
    const bool isWon = HamsterInvasionController::currentResult == MatchResult::Win;
    const float goal = isWon ? 1 : dusk;
    // Dusk takes 600 seconds from 0; after a win the way from 0.2 to 1 takes 7.2.
    if (_dark < goal) SetDark(std::min(goal, _dark + (isWon ? quickly : slowly) * Time::Delta()));
}

void Nightfall::SetDark(float share) {
    _dark = share;
    _air->sunIntensity = 1 - 0.9f * share;
    _air->ambientIntensity = 1 - 0.35f * share;
    _air->lampIntensity = 1 + 1.2f * share;
    Material sky = _air->SkyMaterial();
    sky.SetFloat("_AtmosphereThickness", 0.4f + 0.47f * share);
}
