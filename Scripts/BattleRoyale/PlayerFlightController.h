#pragma once
#include "Engine/Engine.h"

// How this machine's player comes to the ground: out of the carrier, in free fall or under his parachute, until he lands.
class PlayerFlightController : public Component {
public:
    static inline Ref<PlayerFlightController> instance;  // of a battle royale
    static inline HandlerList<> onLanding;

    bool MayJump() const { return false; }  // there is something that Jump does now
    void Jump() {}                          // out of the carrier; in the air it opens the parachute, or lets go of it

private:
    void OnCreated() override { instance = this; }

    DESCRIBE(PlayerFlightController, (Component), (MayJump, Jump))
};
