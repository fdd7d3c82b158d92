/*
 * Starts the room service with Lobbies whose clock runs options.speed times as fast.
 */
#include "HostProgram.h"
#include "Lobbies.h"

int main(int count, char** arguments) {
    return RunHost(count, arguments, "room", "The rooms in which games meet.", [](const RoomHost::Options& options) {
        return std::make_unique<Lobbies>([speed = options.speed] { return RoomHost::Now() * speed; });
    });
}
