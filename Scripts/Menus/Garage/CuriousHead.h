#pragma once
#include "Engine/Engine.h"

// Lets the character beside it look about. A mouse that moves is more interesting than anything else in the room.
class CuriousHead : public Component {
    Vector2 _gaze, _goal;  // degrees to the right and down on the screen
    Vector2 _mouse;        // pixels
    double _nextGlance = 0;

    void OnAfterUpdates() override;
    void ChooseGoal(const Vector3& head);

    DESCRIBE(CuriousHead, (Component), ())
};
