#pragma once
#include "Engine/Describe/Describe.h"
#include "Engine/Maths/Vector.h"

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };
DESCRIBE_ENUM(TouchPhase, (Began, Moved, Stationary, Ended, Canceled))

// A finger on the screen, as it is in this frame. Every finger ends with Ended or Canceled.
struct Touch {
    int finger = -1;
    TouchPhase phase = TouchPhase::Began;
    Vector2 position;  // in pixels from the lower left
    Vector2 movement;  // in this frame
};
