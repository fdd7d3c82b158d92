#pragma once
#include "Engine/Engine.h"

// Lamps that players set up shine on all around them: nothing is baked on their maps.
class ElementLamps : public Component {
private:
    void OnFirstRun() override;

    DESCRIBE(ElementLamps, (Component), ())
};
