#pragma once
#include "Joints.h"

// What Animator, ClipPlayer and Timeline have in common: they move the objects
// below their own by clips, after all frame steps and before the steps after
// updates. Where two of them move one object, the one that became active last wins.
class Animation : public Component {
public:
    static void AdvanceAll();  // each frame

    // Puts all parts back to rest and finds them anew. What comes later is found without it.
    void Rebind();

protected:
    Joints _joints;

    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;

    virtual void Advance(float seconds) = 0;  // of game time
    // Calls the operations that the clip's events name, from one
    // moment to just before another, once everything has been moved.
    void CallEvents(const Clip& clip, float from, float to);
    static void Afterwards(std::function<void()> deed);

private:
    DESCRIBE(Animation, (Component), (Rebind), (_joints))
};
