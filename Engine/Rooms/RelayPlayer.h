#pragma once
#include <functional>
#include <memory>

#include "RelayProperties.h"

// Somebody in the room.
class RelayPlayer : public std::enable_shared_from_this<RelayPlayer> {
public:
    RelayPlayer(int actorNumber, bool isLocal) : _actorNumber(actorNumber), _isLocal(isLocal) {}

    // From 1 in the order of their coming, never used again; -1 without a room.
    int ActorNumber() const { return _actorNumber; }
    bool IsLocal() const { return _isLocal; }  // the player of this machine
    const std::string& UserId() const { return _userId; }
    const RelayProperties& Properties() const { return _properties; }
    // Of this machine's player. Everybody hears of it, in a later frame; here the new values can be read at once.
    void SetProperties(const RelayProperties& changes);

    std::string nickname;  // that of his account; with a number behind it where somebody else is called the same

private:
    friend class RoomClient;
    int _actorNumber;
    bool _isLocal;
    std::string _userId;
    RelayProperties _properties;
};
