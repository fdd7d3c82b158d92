#pragma once
#include "Engine/Engine.h"

// Its lamp burns while somebody is in its trigger.
class LampZone : public Component, public TriggerNotices {
    Ref<SceneObject> _lamp;
    int _inside = 0;

    void OnTriggerEntered(const Ref<Collider>&) override { _lamp->SetActive(++_inside > 0); }
    void OnTriggerLeft(const Ref<Collider>&) override { _lamp->SetActive(--_inside > 0); }
    void OnDeactivated() override {
        if (!Object()->IsActive()) _inside = 0;  // who is still in there is told anew
    }

    DESCRIBE(LampZone, (Component), (), (_lamp))
};
