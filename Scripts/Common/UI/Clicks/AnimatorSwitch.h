#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Engine.h"

// What a prop does when it is set off: its animator opens or
// closes it, or is triggered, and the scene's author may add more.
class AnimatorSwitch : public Component {
protected:
    bool animOpened = true;            // whether the animator has the parameter "opened"
    std::string animTrigger = "None";  // a parameter that is triggered
    Ref<Animator> anim;
    ActionList eventToCall;

    void SetOff(bool isOpened) {
        if (anim && animOpened) anim->Set("opened", isOpened);
        if (anim && animTrigger != "None") anim->Trigger(animTrigger);
        eventToCall();
    }

    DESCRIBE(AnimatorSwitch, (Component), (), (animOpened, animTrigger, anim, eventToCall))
};
