#pragma once
#include "Engine/Interface/Label.h"
#include "Engine/Rooms/RelayRoom.h"

// A room in the list: for which level it is, how it is called,
// where it plays, who is there, and whether it has a password.
class RoomSlot : public Component {
public:
    void Init(const RelayRoom& room);

private:
    Ref<Label> _level, _roomName, _mapName, _players;
    Ref<SceneObject> _lockObject;

    void ShowDetails(const RelayRoom& room) const;  // for developers

    DESCRIBE(RoomSlot, (Component), (), (_level, _roomName, _mapName, _players, _lockObject))
};
