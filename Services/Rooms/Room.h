#pragma once
#include <deque>
#include <map>

#include "Guest.h"

// People who play together: passes on what they say, and keeps for newcomers what the room is like, what was made in it, and the calls that
// later ones must hear too. Who says something is stamped here; what he may not do is dropped.
class Room {
public:
    explicit Room(const RoomOptions& options);

    // The code of why he can't come in; 0 when he can. Places that are kept for others are taken.
    int Refusal(const Guest& guest) const;
    bool IsWhatHeWants(const RoomOptions& options) const;  // so that he needs no room of his own
    void Enter(Guest& guest, const std::string& nickname, const std::vector<std::string>& expected);
    void Leave(Guest& guest);
    void Receive(Guest& sender, ToRooms message, PacketReader& content);

    bool IsEmpty() const { return _there.empty(); }
    Guest* Find(const std::string& userId) const;
    const std::string& Name() const { return _room.name; }
    // As the lobby lists it.
    RelayRoom Entry() const;

private:
    // Something that newcomers are told.
    struct Kept {
        int32_t view;
        std::string userId;
        std::string packet;

        size_t Size() const { return packet.size() + 1000; }  // many small ones are a burden too
    };
    struct View {
        int32_t actor;  // who made it
        bool isOfRoom;  // then it belongs to the master, and outlives who made it
    };

    void SendToAll(const std::string& packet, const Guest* but = nullptr, Way way = Way::Sure) const;
    Guest* FindActor(int32_t actor) const;
    bool Owns(const Guest& guest, int32_t view) const;
    bool Keep(const Guest& sender, Kept kept);
    void Forget(const std::function<bool(const Kept&)>& isOver);
    void Create(Guest& sender, PacketReader& content);
    void Destroy(const Guest& sender, int32_t view);
    void Call(const Guest& sender, PacketReader& content);
    void PassStates(const Guest& sender, PacketReader& content) const;

    RelayRoom _room;
    bool _isOpen;
    std::vector<std::string> _listedKeys;
    std::map<int32_t, Guest*> _there;  // by actor
    int32_t _lastActor = 0, _master = 0;
    std::map<std::string, int32_t> _expected;  // users whose places are kept, and by whom
    std::map<int32_t, View> _views;
    std::deque<Kept> _kept;
    std::map<std::string, size_t> _keptBytes;  // by user: who leaves and comes again has said no less
};
