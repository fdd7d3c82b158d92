#pragma once
#include "RelayProperties.h"

// A room, as its entry in the list tells, or the one that the player is in.
struct RelayRoom {
    std::string name;
    int32_t playerCount = 0, maxPlayers = 0;
    bool isVisible = true, hasPassword = false;
    RelayProperties properties;
};
void Write(PacketWriter& to, const RelayRoom& room);
void Read(PacketReader& from, RelayRoom& room);

// What a new room is like.
struct RoomOptions {
    std::string name;
    int32_t maxPlayers = 0;  // 0: as many as want
    bool isVisible = true, isOpen = true;
    std::string password;  // whoever comes must know it; empty: none
    RelayProperties properties;
    std::vector<std::string> listedKeys;  // of those that the lobby sees
    // When there is a room already that is the same in these properties and takes him, he comes into that one instead.
    // So two who look for company in the same moment, and both find nobody, meet. Empty: he wants a room of his own.
    std::vector<std::string> orOneWithSame;
};
void Write(PacketWriter& to, const RoomOptions& options);
void Read(PacketReader& from, RoomOptions& options);

// Why somebody didn't come in.
enum JoinFailure : int16_t { RoomIsGone = 1, RoomIsClosed = 2, PasswordIsWrong = 3, TooOften = 4, RoomIsFull = 32765 };
