#pragma once
#include "Engine/Engine.h"

// Says on the loading screen which mode is coming, where that is not clear from the picture.
class LoadingMode : public Component {
    void OnCreated() override;

    DESCRIBE(LoadingMode, (Component), ())
};
