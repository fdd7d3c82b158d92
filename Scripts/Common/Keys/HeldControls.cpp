/*
 * Tells onPutAway only when control passes from true to false, and judges each press of fire once.
 */
#include "HeldControls.h"

#include <utility>

void HeldControls::Give(bool areHis) {
    if (std::exchange(_areHis, areHis) && !areHis) onPutAway();
}
bool HeldControls::Fires(bool mayShoot, bool isFireHeld) {
    const bool isPressed = !std::exchange(_isFireHeld, isFireHeld) && isFireHeld;
    // A press begun while mayShoot was false stays without a shot until fire is released and
    // pressed again.
    if (isPressed) _isShot = mayShoot;
    return mayShoot && isFireHeld && _isShot;
}
