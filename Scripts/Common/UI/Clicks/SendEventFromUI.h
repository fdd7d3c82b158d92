#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/TouchNotices.h"
#include "Events.h"

// Tells a word to all who listen when its object is pressed: "Replay".
class SendEventFromUI : public Component, public TouchNotices {
    std::string eventToBroadcast;

    void OnPress(bool pressed) override {
        if (pressed) Events::BroadcastString(eventToBroadcast);
    }

    DESCRIBE(SendEventFromUI, (Component), (), (eventToBroadcast))
};
