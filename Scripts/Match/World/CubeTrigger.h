#pragma once
#include "AnimatorSwitch.h"

// Opens when an activator comes into its trigger, and closes at the next touch. An activator is such a cube too.
class CubeTrigger : public AnimatorSwitch, public TriggerNotices {
    bool isActivator = false, mySwitch = false;

    void OnTriggerEntered(const Ref<Collider>& other) override {
        const Ref<CubeTrigger> cube = other->Object()->Get<CubeTrigger>();
        if (!cube || !cube->isActivator) return;
        mySwitch = !mySwitch;
        SetOff(mySwitch);
    }

    DESCRIBE(CubeTrigger, (AnimatorSwitch), (), (isActivator))
};
