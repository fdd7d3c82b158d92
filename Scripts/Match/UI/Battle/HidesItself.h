#pragma once
#include "Engine/Engine.h"

// Switches its object off some seconds after it was switched on.
class HidesItself : public Component {
public:
    float after = 1;

private:
    void OnActivated() override { Start(Hide()); }
    Routine Hide() {
        co_await Seconds(after);
        Object()->SetActive(false);
    }

    DESCRIBE(HidesItself, (Component), (after))
};
