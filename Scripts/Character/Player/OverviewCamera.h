#pragma once
#include "Engine/Sound/AudioListener.h"
#include "GlobalVariables.h"

// Goes on showing the battle from where the player's own camera was, once his character is gone with the room.
class OverviewCamera : public Component {
    void OnAfterUpdates() override {
        const Ref<Camera> seen = Camera::Main();
        if (!seen || seen->Object() == Object()) return;
        Object()->SetLocalPose(seen->Object()->WorldPose());
        if (!GlobalVariables::myPlayer || !GlobalVariables::myPlayer->IsLeaving()) return;
        const Ref<Camera> own = Object()->Get<Camera>();
        own->main = true;
        own->SetFieldOfView(seen->FieldOfView()), own->farPlane = seen->farPlane;
        own->SetEnabled(true), Object()->Get<AudioListener>()->SetEnabled(true);
    }

    DESCRIBE(OverviewCamera, (Component), ())
};
