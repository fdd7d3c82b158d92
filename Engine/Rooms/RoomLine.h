#pragma once
#include <functional>
#include <memory>

#include "RoomMessages.h"

// The way to the room service. It lives on a thread of its own
// and so goes on while the game loads; the callbacks run there.
class RoomLine {
public:
    struct Address {
        std::string host;
        int port = 0;
        std::string ticket, key;  // what the accounts gave for this connection
        std::string version;      // games of different ones never meet
        // Nothing is urgent: what is sent may wait a moment, and a gap in the network ends the line sooner.
        bool isCalm = false;
    };
    static constexpr unsigned calmPing = 3000;  // milliseconds between two signs of life
    explicit RoomLine(const Address& address, std::function<void(std::string packet)> onPacket,
        std::function<void(std::string why)> onEnd);
    ~RoomLine() { Close(); }
    RoomLine(const RoomLine&) = delete;

    // Any thread.
    void Send(std::string packet, Way way);
    void Close();                     // after what was sent is out
    void CloseAfter(double seconds);  // if it isn't told to stay open; a second time before changes nothing
    void StayOpen();
    // The last that was heard on any line is that the host has ended all. Of one who is only silent nobody knows.
    static bool HasHostEnded();
    static bool IsShut(int port);  // it was called in vain, and nobody has ever answered there
    // Waits until the lines that were closed have said their last, for a second at most; before the process ends.
    static void LetLeave();

private:
    class Connection;
    const std::shared_ptr<Connection> _connection;
};
