#pragma once
#include <memory>

#include "BadLine.h"
#include "Engine/Rooms/Seal.h"
#include "House.h"
#include "Names.h"
#include "Tickets.h"

struct _ENetHost;
struct _ENetPeer;
struct _ENetEvent;

// Carries what games and a service say to each other: the rooms, or the chat. Who comes shows a ticket first, and all
// that follows is closed with its key. Whoever floods, doesn't listen or says what nobody can read is sent away; the
// others don't notice. Games of this machine are heard at 127.0.0.1 too, so they go on when its network is gone.
class RoomHost {
public:
    struct Options {
        std::string address = "127.0.0.1";
        int port = 4442;   // 0: any that is free
        double speed = 1;  // of its clock
        BadLine::Quality line;
    };
    RoomHost(const Options& options, Houses& houses);
    ~RoomHost();

    int Port() const;
    void Run(const std::function<bool()>& isOver);  // and then says farewell to all
    static double Now();                            // real seconds

private:
    struct Connection : Guest {
        int number = 0;
        _ENetPeer* peer = nullptr;
        double since = 0;
        std::optional<Seal> seal;  // none before he has shown his ticket
        std::string loose;         // what may get lost, until the next beat
        std::shared_ptr<House> house;
        double mayStillSay = 0;  // bytes
        int unreadable = 0, tooOften = 0;
    };

    using Door = std::unique_ptr<_ENetHost, void (*)(_ENetHost*)>;
    static Door OpenDoor(const std::string& address, int port);
    void Open(int tries);
    int Listen(_ENetHost& door, double until);
    void Take(const _ENetEvent& event);
    void Greet(Connection& connection, std::string_view packet);
    void Receive(Connection& connection, std::string_view packet);
    void Send(Connection& connection, const std::string& packet, Way way);
    void Say(Connection& to, const std::string& packet, Way way);
    void SayLoose(Connection& to);
    void Put(Connection& to, const std::string& packet, Way way);
    void SendAway(Connection& connection);
    void Drop(Connection& connection);
    void Cut(const std::vector<Connection*>& connections);
    void CutWhoHoldsBack();
    void LookAround();
    void SayFarewell();

    Options _options;
    Tickets _tickets;
    Names _names;
    std::vector<Door> _doors;  // one for each address; they have the same port
    BadLine _toRooms, _toGames;
    Houses& _houses;
    std::map<int, std::unique_ptr<Connection>> _connections;
    int _last = 0;
    // In bytes, all together who come from one place. Who isn't here may say as much as anybody at once.
    std::map<std::string, double> _mayStillSay;
};
