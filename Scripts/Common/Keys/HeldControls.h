#pragma once
#include "Engine/Events/HandlerList.h"

// What the player holds with keys and fingers when something takes them from his character: a menu, the chat, a scene,
// another window. Nobody hears him let go then, so whatever waits for that is put away at once, such as a grenade, or
// a sight that hangs on its key. Fire that he still holds afterwards goes on; but a press that was made meanwhile was
// meant for something else, however long it lasts.
class HeldControls {
public:
    static inline HandlerList<> onPutAway;

    void Give(bool areHis);                      // in each frame: whether they are his character's
    bool Fires(bool mayShoot, bool isFireHeld);  // in each frame

private:
    bool _areHis = false;
    bool _isFireHeld = false, _isShot = false;
};
