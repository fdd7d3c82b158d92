#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"

// Counts the seconds until a dead player comes back. Once in a match he may come
// back at once for an advertisement, where it takes less than the wait; the time
// goes on while it is shown, and what is left of it counts when it wasn't watched.
class RespawnPanel : public Component {
public:
    void StartRespawn(int delay);
    void CancelRespawn();
    void ShowAdForQuickRespawn();
    void OnNextPlayerClick();  // the view goes on to another

private:
    Ref<SceneObject> _panel, quickRespawnBlock;
    Ref<SceneObject> _whoDidIt;
    Ref<SceneObject> _nextPlayer;  // its button, while there is one to look at
    Ref<Label> _timer;
    Routine _respawnRoutine;
    double _end = 0;  // of the wait

    void OnCreated() override;
    void OnFrame() override;
    void GoOn();
    Routine CountDown();
    void Respawn();

    DESCRIBE(RespawnPanel, (Component), (StartRespawn, CancelRespawn, ShowAdForQuickRespawn, OnNextPlayerClick),
        (_panel, quickRespawnBlock, _whoDidIt, _nextPlayer, _timer))
};
