#pragma once
#include <set>

#include "RoomThings.h"

// People who play together: passes on what they say, and keeps for newcomers what the room is like. Who says something
// is stamped here; what he may not do, by its rules, is dropped.
class Room {
public:
    Room(const RoomOptions& options, std::string origin, const RoomRules& rules, const std::function<double()>& clock);

    // The code of why he can't come in; 0 when he can. Places that are kept for others are taken.
    int Refusal(const Guest& guest, const std::string& password) const;
    bool IsWhatHeWants(const RoomOptions& options) const;                // so that he needs no room of his own
    bool HasRoomForAll(const std::vector<std::string>& expected) const;  // with whoever comes in now
    void Enter(Guest& guest, const std::vector<std::string>& expected);
    void Leave(Guest& guest);
    void Receive(Guest& sender, ToRooms message, PacketReader& content);

    bool IsEmpty() const { return _there.empty(); }
    Guest* Find(const std::string& userId) const;
    const std::string& Name() const { return _room.name; }
    const std::string& Origin() const { return _origin; }  // of whoever has opened it
    bool IsClosed() const;
    RelayRoom Entry() const;  // as the lobby lists it

private:
    struct Place {
        int32_t by;    // whoever expects him
        double until;  // by the clock of the rooms
    };

    void SendToAll(const std::string& packet, const Guest* but = nullptr, Way way = Way::Sure) const;
    Guest* FindActor(int32_t actor) const;
    bool IsInSquadOfSomebody(const std::string& userId) const;
    bool IsMaster(const Guest& guest) const { return guest.person.actor == _master; }
    void MakeMaster(int32_t actor);
    int PlacesKept() const;
    int InBattle(const Guest* but = nullptr, bool alive = false) const;
    void LookAfter(double now);
    bool CallByName(Guest& guest) const;

    void ChangeRoom(const Guest& sender, const RelayProperties& changes);
    void ChangePerson(Guest& sender, const RelayProperties& changes);
    bool MayChange(const Guest& sender, const std::vector<RoomRules::Property>& rows, const std::string& name,
        const RoomRules::Content& value) const;
    void Call(const Guest& sender, PacketReader& content);
    void PassStates(const Guest& sender, PacketReader& content) const;

    const RoomRules& _rules;
    const std::function<double()>& _clock;
    RelayRoom _room;
    std::string _origin, _password;
    bool _isOpen;
    std::vector<std::string> _listedKeys;
    std::map<int32_t, Guest*> _there;  // by actor
    int32_t _lastActor = 0, _master = 0;
    std::map<std::string, Place> _expected;              // users whose places are kept
    std::set<std::string> _known;                        // users who have been in
    std::set<std::pair<int32_t, std::string>> _changed;  // who has changed which properties
    RoomThings _things;
    // When it was last looked after, when last nobody waited with another, and when last the match hadn't begun.
    double _looked, _apart, _gathered;
};
