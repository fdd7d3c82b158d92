#pragma once
#include "Engine/Interface/Button.h"
#include "GPGManager.h"

// Shows one thing, if there is any, to whoever is signed in to the game
// service, and another one, with the button that does it, to all others.
class ConnectionDependedObject : public Component {
public:
    bool IsConnected = false;
    void Connect();

protected:
    virtual void UpdatePanelsActivity();  // also what derived classes show beside it
    void OnCreated() override;

private:
    Ref<SceneObject> _connected, _disconnected;
    Ref<Button> _connect;

    DESCRIBE(ConnectionDependedObject, (Component), (IsConnected, Connect), (_connected, _disconnected, _connect))
};
