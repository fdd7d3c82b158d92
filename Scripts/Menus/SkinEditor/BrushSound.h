#pragma once
#include "Engine/Engine.h"

// What one hears of the brush that paints a skin: the faster
// the hand, the louder. It stands beside a source that loops.
class BrushSound : public Component {
    std::optional<Vector2> _place;  // of the pointer, while it paints

    void OnFrame() override;
    static bool IsPainting();

    DESCRIBE(BrushSound, (Component), ())
};
