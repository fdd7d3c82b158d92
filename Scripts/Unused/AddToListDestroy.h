#pragma once
#include "GlobalVariables.h"

// Its object goes when the player leaves the battle.
class AddToListDestroy : public Component {
    void OnFirstRun() override { GlobalVariables::listDestroy.push_back(Object()); }

    DESCRIBE(AddToListDestroy, (Component), ())
};
