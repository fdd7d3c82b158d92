#pragma once
#include "Engine/Engine.h"
#include "TimeCounter.h"

// Writes how much time is left of a counter onto the label beside it. When it is over the label goes.
class TimeLeftLabel : public Component {
public:
    void Show(std::shared_ptr<const TimeCounter> counter);  // none: it is over

private:
    std::shared_ptr<const TimeCounter> _counter;  // it may get another date

    void OnFrame() override { Write(); }
    void Write();

    DESCRIBE(TimeLeftLabel, (Component), ())
};
