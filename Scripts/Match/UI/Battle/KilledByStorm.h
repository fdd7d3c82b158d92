#pragma once
#include "Events.h"
#include "StormController.h"

// Tells a dead player that it was the storm, where others read who did it.
class KilledByStorm : public Component {
    Ref<SceneObject> _panel;

    void OnCreated() override {
        StormController::onKill.Add({this, [this] { _panel->SetActive(true); }});
        Events::OnMatchCompleted.Add({this, [this] { _panel->SetActive(false); }});
        Events::broadcastString.Add({this, [this](const std::string& word) {
                                         if (word == "Replay" || word == "Finish") _panel->SetActive(false);
                                     }});
    }

    DESCRIBE(KilledByStorm, (Component), (), (_panel))
};
