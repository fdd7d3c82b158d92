#pragma once
#include "Engine/Engine.h"
#include "SocialServicesConnection.h"

// Shows some panels to whoever is signed in to the game service, and
// another one to all others. It finds them below it by their names.
class ConnectionCheckForPanelsActivity : public Component {
public:
    std::vector<Ref<SceneObject>> goActive;
    Ref<SceneObject> goDeactive;

    void Connect() { SocialServicesConnection::instance().Connect(); }

private:
    void OnFirstRun() override {
        if (goActive.size() != 2 || !goDeactive) {
            for (const char* const name : {"LeadersTop", "AchievementsTop"})
                if (const Ref<SceneObject> panel = Object()->Child(name)) goActive.push_back(panel);
            goDeactive = Object()->Child("GoogleNotConnect");
        }
        SocialServicesConnection::onConnectSuccess.Add({this, &ConnectionCheckForPanelsActivity::UpdatePanelsActivity});
        UpdatePanelsActivity();
    }
    void UpdatePanelsActivity() {
        const bool isConnected = SocialServicesConnection::isInstanceConnected();
        if (goDeactive) goDeactive->SetActive(!isConnected);
        for (const Ref<SceneObject>& panel : goActive) panel->SetActive(isConnected);
    }

    DESCRIBE(ConnectionCheckForPanelsActivity, (Component), (goActive, goDeactive, Connect))
};
