#pragma once
#include "TargetableObject.h"

// Helps thumbs to aim: turns the view a little toward the enemy who is nearest to the crosshair, in range and in sight.
class AutoAim {
public:
    // Pitch and yaw in degrees for one physics step; zero when the crosshair is on him, or there is none.
    static Vector3 CalculateAutoAim(const Vector3& eyes, float aimCoef);

    struct Box {  // on the screen, in pixels from its middle, y up
        float left = 0, right = 0, bottom = 0, top = 0;
        Vector2 Middle() const { return {(left + right) / 2, (bottom + top) / 2}; }
        Vector2 Way() const;  // from the crosshair to its nearest edge
    };

private:
    static std::optional<Box> BoxOf(const TargetableObject& target, const Camera& camera);
    static bool IsAimedAt(const Vector3& place, float distance, const Camera& camera);
    static bool IsSeen(const TargetableObject& target, const Vector3& eyes);
};
