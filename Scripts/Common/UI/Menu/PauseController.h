#pragma once
#include "Engine/Engine.h"

// Stops a battle without other people while a menu is open. It opens the pause menu with the back
// key, and there also when the player turns to another window. It stands in each battle scene.
class PauseController : public Component {
public:
    static inline Ref<PauseController> Instance;
    static inline bool IsPaused = false;
    BEGINS_ANEW(IsPaused)

    void Pause();
    void UnPause();

private:
    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

    DESCRIBE(PauseController, (Component), (Pause, UnPause))
};
