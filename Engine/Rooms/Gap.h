#pragma once

struct _ENetPeer;

// What both ends of a match's line do while the network is gone:
// they wait for it, and are heard again as soon as it is back.
class Gap {
public:
    static constexpr unsigned longest = 15'000;  // milliseconds: whoever is silent for longer is gone

    static void Bear(_ENetPeer& peer);           // once, when the line is there
    static void KeepRepeating(_ENetPeer& peer);  // some times a second
};
