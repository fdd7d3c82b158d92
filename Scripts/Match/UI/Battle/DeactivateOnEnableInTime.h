#pragma once
#include "Engine/Engine.h"

// Switches its object off some seconds after it was switched on, or with whatever it stands in: when that is back, this
// is old news.
class DeactivateOnEnableInTime : public Component {
public:
    float time = 2;

private:
    void OnActivated() override { Start(Deactivate()); }
    void OnDeactivated() override { Object()->SetActive(false); }
    Routine Deactivate() {
        co_await Seconds(time);
        Object()->SetActive(false);
    }

    DESCRIBE(DeactivateOnEnableInTime, (Component), (time))
};
