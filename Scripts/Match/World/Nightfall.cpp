/*
 * Darkens evenly with frame time up to _darkest, by default 0.2 after 600 seconds; a darker share
 * given to SetDark stays.
 */
#include "Nightfall.h"

#include "Engine/Time/Time.h"

void Nightfall::OnFrame() {
    if (_dark < _darkest) SetDark(std::min(_darkest, _dark + _darkest / _length * Time::Delta()));
}

void Nightfall::SetDark(float share) {
    _dark = share;
    _air->sunIntensity = 1 - 0.9f * share;
    _air->ambientIntensity = 1 - 0.35f * share;
    _air->lampIntensity = 1 + 1.2f * share;
    Material sky = _air->SkyMaterial();
    sky.SetFloat("_AtmosphereThickness", 0.4f + 0.47f * share);
}
