#pragma once
#include "Engine/Engine.h"

// Switches its object off some seconds after it was switched on.
class DeactivateOnEnableInTime : public Component {
public:
    float time = 2;

private:
    void OnActivated() override { Start(Deactivate()); }
    Routine Deactivate() {
        co_await Seconds(time);
        Object()->SetActive(false);
    }

    DESCRIBE(DeactivateOnEnableInTime, (Component), (time))
};
