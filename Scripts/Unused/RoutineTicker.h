#pragma once
#include "Engine/Engine.h"

// Runs the routines of code without a component of its own, and
// ends them with its scene. Those that must go on are LastingWork.
class RoutineTicker : public Component {
public:
    static inline Ref<RoutineTicker> Instance;

private:
    void OnFirstRun() override { Instance = this; }

    DESCRIBE(RoutineTicker, (Component), ())
};
