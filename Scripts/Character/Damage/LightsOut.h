#pragma once
#include "Engine/Engine.h"

// Who has just died looks dead: whatever shines on him, such as a robot's eyes, is dark in the same frame, flickers
// twice, and stays dark until this goes.
class LightsOut : public Component {
    void OnFirstRun() override { Start(Flicker()); }
    void OnDestroyed() override { Leave(1); }
    Routine Flicker();
    void Leave(float share);

    DESCRIBE(LightsOut, (Component), ())
};
