#pragma once
#include <functional>
#include <map>

#include "RelayNotices.h"
#include "RelayPlayer.h"
#include "RoomMessages.h"

// What one game knows of the room service: the rooms of the lobby, and of the one that it is in the people, the master
// and the properties. It has no network of its own, so tests connect any number of them: it speaks through `send`, and
// whatever is answered goes to Receive.
class RoomClient {
public:
    using Player = std::shared_ptr<RelayPlayer>;
    using Notice = std::function<void(RelayNotices&)>;
    RoomClient(Player me, std::function<void(std::string packet, Way way)> send, std::function<void(Notice)> tell);

    void Receive(std::string_view packet);  // what can't be read is dropped
    void End(const std::string& why);       // the connection is over, or never came to be
    // Whom messages about objects reach.
    void Reaches(std::function<void(ToGame, PacketReader&)> objects) { _objects = std::move(objects); }

    bool IsConnected() const { return _isConnected; }
    bool IsInLobby() const { return _isConnected && !_room && !_isEntering; }
    bool IsMaster() const { return _room && _master == _me->ActorNumber(); }
    const std::vector<RelayRoom>& Rooms() const { return _rooms; }
    const std::shared_ptr<RelayRoom>& Room() const { return _room; }
    std::vector<Player> Players() const;  // by their numbers
    Player Find(int actorNumber) const;   // none when he isn't there
    Player Master() const { return Find(_master); }
    // Shared by all who are connected: seconds, 0 until known.
    double Clock() const;
    void AskTime();

    void CreateRoom(const RoomOptions& options, const std::vector<std::string>& expectedUsers = {});
    void JoinRoom(
        const std::string& name, const std::vector<std::string>& expectedUsers = {}, const std::string& password = "");
    void LeaveRoom();  // also one that hasn't answered yet
    void FindPeople(const std::vector<std::string>& users) const {
        _send(Packed(ToRooms::FindPeople, users), Way::Sure);
    }
    void SetRoomProperties(const RelayProperties& changes);
    void ShowRoom(bool isVisible);
    void SetMyProperties(const RelayProperties& changes) const;
    void MakeMaster(const RelayPlayer& player) const {
        _send(Packed(ToRooms::MakeMaster, int32_t(player.ActorNumber())), Way::Sure);
    }
    void Send(std::string packet, Way way = Way::Sure) const { _send(std::move(packet), way); }  // about objects

private:
    void Take(ToGame message, PacketReader& content);
    void TakeInRoom(ToGame message, PacketReader& content);
    void TakeRooms(PacketReader& content);
    bool Arrives();
    void Enter(PacketReader& content);
    void ForgetRoom();
    Player Add(const Person& person);
    void TakeTime(PacketReader& content);
    void ChangeRoom(PacketReader& content);
    void KeepRoom(PacketReader& content);
    void ChangePerson(PacketReader& content);
    void RemovePerson(int actor);

    const Player _me;
    const std::function<void(std::string, Way)> _send;
    const std::function<void(Notice)> _tell;
    std::function<void(ToGame, PacketReader&)> _objects = [](ToGame, PacketReader&) {};

    bool _isConnected = false, _isEntering = false;
    bool _hasTurnedBack = false;  // while he was entering: the answer means nothing to him any more
    std::vector<RelayRoom> _rooms;
    std::shared_ptr<RelayRoom> _room;
    std::map<int, Player> _players;
    int _master = 0;
    // Own changes of room properties that haven't come back yet: what arrives for them meanwhile is older.
    std::map<std::string, int> _underWay;
    double _clockAhead = 0, _quickest = 0;  // of this machine's time; how long the answer took that said so
    bool _knowsClock = false;
};
