#pragma once
#include <algorithm>
#include <functional>
#include <memory>

#include "Engine/Rooms/RoomMessages.h"
#include "Paces.h"

class Room;

// Of a player or a room. Everybody reads it in a line of his screen, so it is short and has no further lines.
inline std::string CheckedName(std::string name) {
    if (name.size() > RoomLimits::name) throw BadPacket("a name is too long");
    std::ranges::replace_if(
        name, [](char one) { return uint8_t(one) < ' '; }, ' ');
    return name;
}
inline std::string TakeName(PacketReader& content) { return CheckedName(content.Take<std::string>()); }

// A guest says it more often than he may. Others can bring an honest game to that, so it is only dropped.
struct SaidTooOften : BadPacket {
    using BadPacket::BadPacket;
};

// A game that is connected.
struct Guest {
    // As the accounts know him, so nobody can say that he is somebody else.
    std::string userId;
    std::function<std::string()> askName;  // what they call him at this moment
    bool isHosts = false;                  // a game of this machine, which has proved it; its address proves nothing
    std::string address;                   // from which he comes, without the port
    // An account costs nothing: whoever comes from elsewhere is counted
    // with all who do from there, and each game of the host for itself.
    const std::string& Origin() const { return isHosts ? userId : address; }
    std::function<void(const std::string& packet, Way way)> send;
    std::function<void()> sendAway;
    std::shared_ptr<Paces> paces;  // of the account: who comes back at once has done no less

    Room* room = nullptr;
    Person person;       // in that room
    std::string called;  // there, but for the number
    double heard = 0;    // when he last said something there
};
