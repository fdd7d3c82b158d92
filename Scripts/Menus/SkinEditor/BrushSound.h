#pragma once
#include "Engine/Engine.h"

// What the painter hears of the brush: the faster
// the hand, the louder. It stands beside a source that loops.
class BrushSound : public Component {
    std::optional<Vector2> _place;  // of the pointer, while it paints

    void OnFrame() override;
    static bool IsPainting();

    DESCRIBE(BrushSound, (Component), ())
};
