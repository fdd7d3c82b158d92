#pragma once
#include "Engine/Engine.h"
#include "Maps.h"

// Brings a loose thing back to where it stood once it has fallen out of the map, or was blown far into the sky.
class CompareUnderground : public Component {
    Pose _stood;

    void OnFirstRun() override { _stood = Object()->WorldPose(); }
    void OnPhysicsStep() override {
        constexpr float highest = 600;
        const float height = Object()->Position().y;
        if (height >= Maps::LowestHere() && height <= highest) return;
        Object()->SetPosition(_stood.position);
        Object()->SetRotation(_stood.rotation);
        const Ref<Rigidbody> body = Object()->Get<Rigidbody>();
        body->SetVelocity({});
        body->SetAngularVelocity({});
    }

    DESCRIBE(CompareUnderground, (Component), ())
};
