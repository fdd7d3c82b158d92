#pragma once
#include "DontGoThroughThings.h"

// Something that is thrown about and can be set down again: it stops, a little above the ground, and falls from there.
class SetKinematicObject : public Component {
public:
    void SetKinematicTrue() {
        Object()->SetPosition(Object()->Position() + Vector3::Up * 0.5f);
        Object()->Get<Rigidbody>()->SetVelocity({});
        if (const Ref<DontGoThroughThings> flight = Object()->Get<DontGoThroughThings>()) flight->SetEnabled(true);
    }

private:
    DESCRIBE(SetKinematicObject, (Component), (SetKinematicTrue))
};
