/*
 * Turns a state into a share of the full resolution and announces the new size.
 */
#include "Sharpness.h"

#include "Engine/Data/StoredSettings.h"
#include "Engine/Program/Screen.h"
#include "Events.h"

void Sharpness::Set(int state) {
    const float share = state < 1 ? 1 : state == 2 ? 0.4f : 0.6f;
    // With 1920 x 1080 stored, state 2 announces 768 x 432.
    const Vector2 most = StoredSettings::Protected().Get("MaxResolution", Vector2());
    Screen::SetWorldScale(share);
    Events::ChangeResolution(int(most.x * share), int(most.y * share));
    Events::OnChangeControl();
}
