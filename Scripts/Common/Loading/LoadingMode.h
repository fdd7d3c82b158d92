#pragma once
#include "Engine/Engine.h"

// Says on the loading screen which mode is coming.
class LoadingMode : public Component {
    void OnActivated() override;

    DESCRIBE(LoadingMode, (Component), ())
};
