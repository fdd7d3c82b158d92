/*
 * Plays the effect at the ring's own pose when a solid collider, not a trigger, enters with a
 * Basketball on its object.
 */
#pragma once
#include "Basketball.h"
#include "Engine/Engine.h"

// Cheers when a ball goes through.
class BasketbollRing : public Component, public TriggerNotices {
    void OnTriggerEntered(const Ref<Collider>& other) override {
        if (!other->IsTrigger() && other->Object()->Get<Basketball>()) Effects::Play("ringing", Object()->WorldPose());
    }

    DESCRIBE(BasketbollRing, (Component), ())
};
