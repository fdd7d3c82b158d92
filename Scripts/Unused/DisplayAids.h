#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/ScrollView.h"
#include "Engine/Interface/TouchArea.h"
#include "Engine/Program/Screen.h"

// For pictures and texts that take care of themselves.

// Hides a title picture that only one edition has.
class TitleImageController : public Component {
    Ref<SceneObject> chinieseTitle;

    void OnFirstRun() override {
        if (chinieseTitle) chinieseTitle->SetActive(false);
    }

    DESCRIBE(TitleImageController, (Component), (), (chinieseTitle))
};

// Fits the touch area of a text anew when the window gets another width.
class AutoAdjust : public Component {
    Ref<TouchArea> label;
    int screenWidth = 0;

    void OnFirstRun() override { screenWidth = Screen::Width(); }
    void OnFrame() override {
        if (std::exchange(screenWidth, Screen::Width()) != Screen::Width()) Start(Adjust());
    }
    Routine Adjust() {
        label->SetFits(false);
        co_await NextFrame();
        label->SetFits(true);
    }

    DESCRIBE(AutoAdjust, (Component), (), (label))
};

// Scrolls a view down and up again, also while the game stands still.
class AutoScroll : public Component {
    Ref<ScrollView> scrollViewPanel;
    float offset = 10;    // units a second
    float maxPos = 100;   // how far it goes
    bool direct = false;  // on the way back

    float _now = 0;

    void OnActivated() override {
        direct = false;
        scrollViewPanel->SetPosition({0, _now = 0});
    }
    void OnFrame() override {
        if (_now > maxPos) direct = true;
        else if (_now < 0) direct = false;
        _now += (direct ? -offset : offset) * Time::RealDelta();
        scrollViewPanel->SetPosition({0, _now});
    }

    DESCRIBE(AutoScroll, (Component), (), (scrollViewPanel, offset, maxPos))
};
