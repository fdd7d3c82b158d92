#pragma once
#include "Engine/Engine.h"

// Two pieces of armor that are of one set let their wearer jump higher. This tells him when he has won or lost that.
class JumpNote : public Component {
    bool _jumpsHigh = false;

    void OnCreated() override;
    void Compare();

    DESCRIBE(JumpNote, (Component), ())
};
