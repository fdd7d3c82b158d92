#pragma once
#include "Engine/Rooms/RelayRoom.h"

// Which of the listed rooms suit the player. The log says why one doesn't.
class RoomFilter {
public:
    // For a search. After more waits, rooms whose players are less equal are good enough too.
    static std::vector<RelayRoom> FilterRooms(int mode, bool customMap, const std::string& map, int waits);
    // For the list from which the player chooses: also those that are full or have a password.
    static std::vector<RelayRoom> RoomsToChoose(int mode);
    // A room is just being opened that will suit him.
    static bool IsOneInCreation(int mode);

    // A player has built its map
    static bool IsCustom(const RelayRoom& room) { return room.properties.Get<bool>("IsCustomMap").value_or(false); }
    static bool IsFull(const RelayRoom& room) { return room.maxPlayers > 0 && room.playerCount >= room.maxPlayers; }
};
