#pragma once
#include <functional>

#include "Engine/Rooms/RoomMessages.h"

class Room;

// Of a player or a room. Everybody hears it, so it is short.
inline std::string TakeName(PacketReader& content) {
    std::string name = content.Take<std::string>();
    return name.size() <= RoomLimits::name ? name : throw BadPacket("a name is too long");
}

// A game that is connected.
struct Guest {
    std::string userId;  // as the accounts know him, so nobody can say that he is somebody else
    std::function<void(const std::string& packet, Way way)> send;
    std::function<void()> sendAway;

    Room* room = nullptr;
    Person person;  // in that room
};
