#pragma once
#include "ScreenBox.h"

// Helps thumbs to aim: turns the view a little toward the enemy who is
// nearest to the crosshair, within reach of the weapon and in sight.
class AutoAim {
public:
    // Pitch and yaw in degrees for one physics step; zero when the crosshair is on him, or there is none.
    static Vector3 CalculateAutoAim(const Vector3& eyes, float aimCoef, float reach);

private:
    static Vector2 WayTo(const ScreenBox& box);  // from the crosshair to its nearest edge
    static bool IsAimedAt(const Vector3& place, float distance, const Camera& camera);
    static bool IsSeen(const TargetableObject& target, const Vector3& eyes);
};
