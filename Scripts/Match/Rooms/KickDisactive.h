#pragma once
#include "Engine/Input/Input.h"
#include "Engine/Rooms/NetworkView.h"

// Whoever stands still in a room for two minutes makes place: his own game leads him out. Before that he reads it, and
// need only move. The dead may look on, and who presses anything is there, as when he writes to the others.
class KickDisactive : public Component {
    float timeToKick = 120;  // seconds

    bool _hasPressed = false;

    void OnActivated() override { Start(Watch()); }
    void OnFrame() override { _hasPressed |= Input::AnyWentDown() || !Input::Typed().empty(); }
    Routine Watch();
    static void Warn(float secondsLeft);  // 0: he is there again
    static void Kick();

    DESCRIBE(KickDisactive, (Component), (), (timeToKick))
};
