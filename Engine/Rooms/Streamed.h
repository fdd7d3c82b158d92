#pragma once
#include "Packet.h"

// A component beside a NetworkView that changes all the time. Its owner writes how it is, 15 times a second; the copies
// read it, but for what got lost or came late. Both do so in the same order.
class Streamed {
public:
    virtual ~Streamed() = default;
    virtual void WriteState(PacketWriter& to) = 0;                  // writing nothing sends nothing
    virtual void ReadState(PacketReader& from, double sentAt) = 0;  // by Relay::Clock
};
