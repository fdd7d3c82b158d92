#pragma once
#include "Engine/Engine.h"
#include "Engine/Rooms/Relay.h"
#include "Respawn.h"

// Brings this machine's player into the battle's scene, at a place of his side where nobody stands, and tells the
// others when he is out of it. There is one in each such scene.
class NetworkController : public Component {
public:
    static Pose FindRespown() { return Respawn::Find(); }
    // Whether the player is dead. The others hear of a death after a second, of a rebirth at once.
    static void SetDefeated(bool state);

private:
    static inline Ref<NetworkController> instance;
    Routine _keepingApart;

    void OnCreated() override;
    void OnReplay();
    static void InitGlobalParams();
    void CreatePlayer();
    Routine KeepApart();
    void TellDefeated() { Relay::LocalPlayer()->SetProperties({{"Defeated", true}}); }

    DESCRIBE(NetworkController, (Component), (TellDefeated))
};
