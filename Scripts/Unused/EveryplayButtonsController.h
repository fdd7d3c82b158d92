#pragma once
#include "Engine/Engine.h"

// The buttons with which players record what they play, and share it. Nothing records here, so they aren't there.
class EveryplayButtonsController : public Component {
public:
    static bool IsAvailable() { return false; }

private:
    void OnCreated() override { Object()->SetActive(IsAvailable()); }

    DESCRIBE(EveryplayButtonsController, (Component), ())
};
