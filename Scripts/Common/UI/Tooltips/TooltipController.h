#pragma once
#include <string>

#include "Engine/Maths/Vector.h"

// Explains something in a few words over all panels, until the next press anywhere.
class TooltipController {
public:
    // `pos` is seen from the middle of the screen. Where the scene has no panels nothing is shown.
    static void CreateTooltip(const std::string& text, const Vector3& pos = {});
};
