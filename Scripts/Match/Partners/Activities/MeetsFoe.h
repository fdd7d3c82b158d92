#pragma once
#include "Activity.h"

// Whom he sees he fights, or hides from: he needs a moment, and then makes
// up his mind once. When the storm drives him on he shoots as he runs.
class MeetsFoe : public Activity {
public:
    using Activity::Activity;
    bool Act() override;
    Interruption Interrupts() const override { return Interruption::Danger; }

private:
    Ref<TargetableObject> _planned;  // about whom he has made up his mind
    Vector3 _shelter;
    double _looksForShelter = 0;  // again, not before that

    void Decide(float away);
    void Fight(const TargetableObject& foe);
    void Hide(const TargetableObject& foe);
};
