/*
 * Damage above 0 starts the flash, anything else the glow. The alpha of each picture doubles as
 * its state: 0 means idle, so both routines must end on 0.
 */
#include "ScreenCorners.h"

#include "Events.h"

void ScreenCorners::OnCreated() {
    Events::onMyPlayerDamaged.Add({this, [this](float damage) { ShowSpecialAngles(damage > 0); }});
}
void ScreenCorners::OnActivated() {
    bloodyAngles->SetAlpha(0);
    healthAngles->SetAlpha(0);
}
void ScreenCorners::ShowSpecialAngles(bool isBlood) {
    if ((isBlood ? bloodyAngles : healthAngles)->Alpha() == 0) Start(isBlood ? Flash() : Glow());
}

Routine ScreenCorners::Flash() {
    constexpr float stays = 0.1f, goes = 0.25f;  // seconds
    bloodyAngles->SetAlpha(1);
    co_await Seconds(stays);
    for (float left = goes; left > 0; left -= Time::Delta()) {
        bloodyAngles->SetAlpha(left / goes);
        co_await NextFrame();
    }
    bloodyAngles->SetAlpha(0);
}
// Comes in a second and goes in another.
Routine ScreenCorners::Glow() {
    for (float x = -1; x <= 1; x += Time::Delta()) {
        // Rises from x = -1 to 1 at x = 0 and falls again. Without the floor it would begin at 0,
        // which counts as idle, and a second glow could start.
        healthAngles->SetAlpha(std::max(1 - x * x * x * x, 0.001f));
        co_await NextFrame();
    }
    healthAngles->SetAlpha(0);
}
