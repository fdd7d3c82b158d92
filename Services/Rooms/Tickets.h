#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>

// What lets a player into the rooms, once and within a minute. The accounts write it, the rooms read it. Both know the
// secret, a file in the data folder, so neither has to ask the other.
class Tickets {
public:
    Tickets();

    struct Ticket {
        std::string text;  // for the rooms: nobody else can read or change it
        std::string key;   // of the connection, for the game
    };
    // What the accounts know of whoever comes.
    struct Player {
        int64_t user = 0;
        std::string name;
        bool isHosts = false;  // a game of this machine, which has proved it
    };
    Ticket Write(const Player& player) const;

    struct Pass {
        Player player;
        std::string key;
    };
    std::optional<Pass> Take(std::string_view ticket);

private:
    std::string _secret;
    std::map<std::string, int64_t> _taken;  // until when they would hold
};
