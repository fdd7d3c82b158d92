#pragma once
#include "Engine/Engine.h"

// The player's character in the garage: it stands there and shows itself.
class GarageCharacter : public Component {
    void OnActivated() override { Object()->GetBelow<Animator>()->Set("shop", true); }

    DESCRIBE(GarageCharacter, (Component), ())
};
