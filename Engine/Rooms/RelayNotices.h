#pragma once
#include <map>
#include <memory>
#include <string>

class RelayPlayer;
class RelayProperties;

// What happens in the rooms. A component that also derives from this is told, see Relay::AddReceiver.
class RelayNotices {
public:
    using Player = std::shared_ptr<RelayPlayer>;
    virtual ~RelayNotices() = default;

    // --- The connection
    virtual void OnConnected() {}
    virtual void OnFailedToConnect(const std::string& /*why*/) {}
    virtual void OnDisconnected() {}  // after a connection that was there, wanted or not

    // --- The lobby
    virtual void OnJoinedLobby() {}
    virtual void OnLeftLobby() {}  // also into a room
    virtual void OnRoomList() {}   // it has come, or changed
    virtual void OnPeopleFound(const std::map<std::string, std::string>& /*roomsByUser*/) {}

    // --- The room
    virtual void OnRoomCreationFailed(const std::string& /*why*/) {}
    virtual void OnJoinRoomFailed(int /*code*/, const std::string& /*why*/) {}
    virtual void OnJoinedRoom() {}  // also when he has opened it
    virtual void OnLeftRoom() {}
    virtual void OnRoomPropertiesChanged(const RelayProperties&) {}
    virtual void OnPlayerPropertiesChanged(const Player&, const RelayProperties&) {}
    virtual void OnPlayerJoined(const Player&) {}
    virtual void OnPlayerLeft(const Player&) {}
    virtual void OnMasterChanged(const Player&) {}
};
