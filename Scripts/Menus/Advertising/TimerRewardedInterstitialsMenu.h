#pragma once
#include <cmath>

#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"

// Counts down to the advertisement that its window offers, and then takes
// the answer for a yes. Once: who has closed the window is asked no more.
class TimerRewardedInterstitialsMenu : public Component {
    float timerTime = 5;  // seconds
    Ref<Label> timerText;
    ActionList onClick;

    void OnActivated() override { Show(); }
    void OnFrame() override {
        timerTime -= Time::Delta();
        Show();
        if (timerTime >= 0) return;
        SetEnabled(false);
        onClick();
    }
    void Show() {
        const int seconds = std::max(0, int(std::nearbyint(timerTime)));
        timerText->SetText(Localization::Text("1343", std::to_string(seconds)));
    }

    DESCRIBE(TimerRewardedInterstitialsMenu, (Component), (), (timerTime, timerText, onClick))
};
