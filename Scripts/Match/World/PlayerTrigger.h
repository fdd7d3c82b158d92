#pragma once
#include "Engine/Engine.h"
#include "PlayerManager_2.h"

// Does what the scene's author wants when a player comes into its trigger.
class PlayerTrigger : public Component, public TriggerNotices {
    ActionList eventToCall;

    void OnTriggerEntered(const Ref<Collider>& other) override {
        if (other->Object()->Get<PlayerManager_2>()) eventToCall();
    }

    DESCRIBE(PlayerTrigger, (Component), (), (eventToCall))
};
