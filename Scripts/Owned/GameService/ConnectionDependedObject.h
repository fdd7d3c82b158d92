#pragma once
#include "Engine/Engine.h"
#include "GPGManager.h"
#include "SocialServicesConnection.h"

// Shows one thing to whoever is signed in to the game service, and another one, with the button that does it, to all others.
class ConnectionDependedObject : public Component {
public:
    bool IsConnected = false;
    void Connect() { SocialServicesConnection::instance().Connect(); }

protected:
    // Also what derived classes show beside it.
    virtual void UpdatePanelsActivity() {
        IsConnected = GPGManager::userSigned;
        _connected->SetActive(IsConnected);
        _disconnected->SetActive(!IsConnected);
    }
    void OnCreated() override {
        SocialServicesConnection::onConnectSuccess.Add({this, [this] { UpdatePanelsActivity(); }});
        UpdatePanelsActivity();
    }

private:
    Ref<SceneObject> _connected, _disconnected;

    DESCRIBE(ConnectionDependedObject, (Component), (IsConnected, Connect), (_connected, _disconnected))
};
