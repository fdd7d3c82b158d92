#pragma once
#include <functional>

#include "Engine/Rooms/RoomMessages.h"

class Room;

// A game that is connected.
struct Guest {
    std::string userId;  // as the accounts know him, so nobody can say that he is somebody else
    std::function<void(const std::string& packet, Way way)> send;
    std::function<void()> sendAway;

    Room* room = nullptr;
    Person person;  // in that room
};
