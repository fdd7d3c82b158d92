#pragma once
#include "GlobalVariables.h"

// Begins a battle with nothing that would go when the player leaves it.
class ClearToListDestroy : public Component {
    void OnFirstRun() override { GlobalVariables::listDestroy.clear(); }

    DESCRIBE(ClearToListDestroy, (Component), ())
};
