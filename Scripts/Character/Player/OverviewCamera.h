#pragma once
#include "Engine/Sound/AudioListener.h"
#include "Life.h"

// Goes on showing the battle from where the player's own camera was, once his character is gone with the room.
class OverviewCamera : public Component {
    void OnAfterUpdates() override {
        const Ref<Camera> seen = Camera::Main();
        if (!seen || seen->Object() == Object()) return;
        // While the player leaves he is no longer this machine's, and is put to where the others would see him.
        const Ref<SceneObject>& me = Life::Mine().body;
        if (!me || !me->IsLeaving()) return Object()->SetLocalPose(seen->Object()->WorldPose());
        const Ref<Camera> own = Object()->Get<Camera>();
        own->main = true;
        own->SetFieldOfView(seen->FieldOfView());
        own->farPlane = seen->farPlane;
        own->SetEnabled(true);
        Object()->Get<AudioListener>()->SetEnabled(true);
    }

    DESCRIBE(OverviewCamera, (Component), ())
};
