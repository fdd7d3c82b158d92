#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"

// Counts the seconds until a dead player comes back. It shows itself when the view has left his body.
class RespawnPanel : public Component {
public:
    void StartRespawn(int delay);
    void CancelRespawn();

private:
    Ref<SceneObject> _panel;
    Ref<Label> _timer;
    Routine _respawnRoutine;

    void OnCreated() override;
    Routine CountDown(int seconds);

    DESCRIBE(RespawnPanel, (Component), (StartRespawn, CancelRespawn), (_panel, _timer))
};
