#pragma once
#include "Engine/Engine.h"

// Lets something happen again and again, but never when one expects it: a creak, a spark.
class NowAndThen : public Component {
public:
    float least = 5, most = 20;  // seconds between
    ActionList action;

private:
    void OnActivated() override { Start(Repeat()); }
    Routine Repeat() {
        while (true) {
            co_await Seconds(Random::Between(least, most));
            action();
        }
    }

    DESCRIBE(NowAndThen, (Component), (least, most, action))
};
