#pragma once
#include "Engine/Engine.h"

// Each time its object appears, it goes again by itself.
class DeactivateOnEnableInTime : public Component {
public:
    float time = 2;  // seconds

private:
    void OnActivated() override { Start(Wait()); }
    Routine Wait() {
        co_await Seconds(time);
        Object()->SetActive(false);
    }

    DESCRIBE(DeactivateOnEnableInTime, (Component), (time))
};
