/*
 * Carries the switches over into `_shown`, a switched-off or negative blur as focal length 0.
 */
#include "PostEffects.h"

void PostEffects::Apply() {
    if (depthOfFieldControlled) {
        _shown.focusDistance = focusDistance;
        _shown.focalLength = depthOfFieldEnabled ? std::max(0.f, focalLength) : 0;
    }
    if (bloomControlled) _shown.bloom = bloomEnabled;
}
