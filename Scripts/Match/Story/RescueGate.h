#pragma once
#include "Glide.h"
#include "SavePeople.h"

// Keeps the way on shut as long as people are fought for before it, and opens for good when that is over, however it
// went. Its children are the two leaves, which slide to their sides.
class RescueGate : public Component {
    Ref<SavePeople> rescue;
    float openAt = 2.9f;  // meters from the middle to that of an open leaf
    const Sound* open = nullptr;

    void OnFirstRun() override { Start(Open()); }
    Routine Open();

    DESCRIBE(RescueGate, (Component), (), (rescue, openAt, open))
};
