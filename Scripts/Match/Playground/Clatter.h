#pragma once
#include "Engine/Engine.h"

// Is heard when its thing strikes something, the harder the louder.
class Clatter : public Component, public ContactNotices {
public:
    const Sound* sound = nullptr;

private:
    double _next = 0;  // a thing that tumbles doesn't rattle

    void OnContactBegun(const Ref<Collider>&, const Vector3& point, const Vector3& velocity) override;

    DESCRIBE(Clatter, (Component), (sound))
};
