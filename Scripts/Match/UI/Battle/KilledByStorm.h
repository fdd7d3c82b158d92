#pragma once
#include "Events.h"
#include "StormController.h"

// Tells a dead player that it was the storm, where others read who did it.
class KilledByStorm : public Component {
    Ref<SceneObject> _panel;

    void OnCreated() override {
        StormController::onKill.Add({this, [this] { _panel->SetActive(true); }});
        Events::onReplay.Add({this, &KilledByStorm::Hide});
        Events::OnMatchCompleted.Add({this, &KilledByStorm::Hide});
    }
    void Hide() { _panel->SetActive(false); }

    DESCRIBE(KilledByStorm, (Component), (), (_panel))
};
