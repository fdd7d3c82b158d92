#pragma once
#include "Engine/Engine.h"

// Does something once, some time after it starts.
class DoAfterTime : public Component {
    Vector2 afterTime;  // seconds; with a second number, any time between the two
    ActionList doAction;

    void OnFirstRun() override { Start(Wait()); }
    Routine Wait() {
        co_await Seconds(afterTime.y == 0 ? afterTime.x : Random::Between(afterTime.x, afterTime.y));
        doAction();
    }

    DESCRIBE(DoAfterTime, (Component), (), (afterTime, doAction))
};
