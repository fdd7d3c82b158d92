#pragma once
#include "Layout.h"

// Fine models, such as figures, armor and weapons, have two more forms, of fewer boxes: one for afar, where what it
// lacks would be smaller than a pixel, and the outline alone, which throws the shadow.
constexpr float CoarseFrom = 25;  // meters, as View::SeemsAway has them

bool IsFine(const Layout& layout);
Layout CoarseOf(const Layout& fine);
Layout OutlineOf(const Layout& fine);
