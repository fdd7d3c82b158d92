#pragma once
#include "Layout.h"

// Reports boxes whose faces lie in one plane over each other, can be seen and look different:
// from each place another one would win, so they flicker.
void CheckForFlicker(const Layout& layout);
