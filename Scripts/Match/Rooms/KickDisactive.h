#pragma once
#include "Engine/Rooms/NetworkView.h"

// Whoever stands still in a room for two minutes makes place: his own game leads him out. The dead may look on.
class KickDisactive : public Component {
    float timeToKick = 120;  // seconds

    void OnActivated() override { Start(Watch()); }
    Routine Watch();
    void Kick();

    DESCRIBE(KickDisactive, (Component), (), (timeToKick))
};
