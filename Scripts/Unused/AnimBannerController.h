#pragma once
#include "Engine/Engine.h"

// Shows a banner now and then. When its object comes up for the first
// time there is a first look at it soon, beside the later ones.
class AnimBannerController : public Component {
public:
    float timeFirstDisabled = 2, timeEnabled = 8, timeDisabled = 60;  // seconds

private:
    Ref<SceneObject> banner, second_banner;  // the second one may be missing

    void OnActivated() override { Start(Show(timeDisabled)); }
    void OnFirstRun() override { Start(Show(timeFirstDisabled)); }
    Routine Show(float hidden) {
        while (true) {
            Switch(false);
            co_await Seconds(std::exchange(hidden, timeDisabled));
            Switch(true);
            co_await Seconds(timeEnabled);
        }
    }
    void Switch(bool on) {
        for (const Ref<SceneObject>& one : {banner, second_banner})
            if (one) one->SetActive(on);
    }

    DESCRIBE(AnimBannerController, (Component), (timeFirstDisabled, timeEnabled, timeDisabled), (banner, second_banner))
};
