#pragma once
#include <memory>
#include <set>

#include "House.h"
#include "Room.h"

// Where games of one version find each other. It knows neither
// sockets nor threads: who connects a guest gives it a way to send.
class Lobby : public House {
public:
    explicit Lobby(std::function<double()> clock, const RoomRules& rules = RoomRules::OfThisGame())
        : _clock(std::move(clock)), _rules(rules) {}

    void Enter(Guest& guest) override;  // whoever is there with the same account is sent away
    void Leave(Guest& guest) override;
    void Receive(Guest& guest, std::string_view packet) override;
    const RoomRules& Rules() const { return _rules; }
    bool IsEmpty() const { return _guests.empty(); }
    // To be called a few times a second: tells those who look for a room what has changed.
    void TellOfRooms();

private:
    std::vector<std::string> TakeExpected(PacketReader& content) const;
    void CreateRoom(Guest& guest, PacketReader& content);
    void JoinRoom(Guest& guest, PacketReader& content);
    static void Refuse(const Guest& guest, int why);
    void LeaveRoom(Guest& guest);
    void FindPeople(const Guest& guest, const std::vector<std::string>& users) const;
    std::vector<RelayRoom> List() const;

    const std::function<double()> _clock;
    const RoomRules& _rules;
    std::set<Guest*> _guests;
    PacesOfAll _paces;
    std::map<std::string, std::unique_ptr<Room>> _rooms;
    std::string _told;  // the list that was sent last
};
