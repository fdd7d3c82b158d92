#pragma once
#include "Engine/Engine.h"

// Brings this machine's player into the battle's scene, at a place of his side where nobody stands. There is one in each such scene.
class NetworkController : public Component {
public:
    static Pose FindRespown();    // a place to come back at
    static float LowestHeight();  // who is below has fallen out of the map

private:
    void OnCreated() override;
    static void InitGlobalParams();
    static void CreatePlayer();

    DESCRIBE(NetworkController, (Component), ())
};
