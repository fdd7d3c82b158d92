#pragma once
#include "AnimatorSwitch.h"

// A prop that opens when it is pressed: `<ClickableObject><onPressDown target="." call="OnPress"/></ClickableObject>`.
class ClickableByUi : public AnimatorSwitch {
public:
    void OnPress() { SetOff(true); }

private:
    void OnCreated() override { anim = Object()->Get<Animator>(); }

    DESCRIBE(ClickableByUi, (AnimatorSwitch), (OnPress))
};
