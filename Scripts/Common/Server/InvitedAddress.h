#pragma once
#include "Engine/Engine.h"

// Whoever has invited friends to his machine reads it when that
// has got another address, at which they don't look for him.
class InvitedAddress : public Component {
    void OnCreated() override { Start(Watch()); }
    static Routine Watch();

    DESCRIBE(InvitedAddress, (Component), ())
};
