#pragma once
#include <memory>
#include <string>

class RelayPlayer;

enum class PlayerType { Player, Bot };

// One who takes part in a match, as its lists and notices name him: somebody in the room, or a bot.
class VirtualPlayer {
public:
    std::string Id;  // of a player the number that he has in the room, -1 without one
    std::string Nickname;
    std::string userId;  // by which he can be befriended; none of a partner, who is nobody
    int Kills = 0, Deaths = 0, Exp = 0, Team = 1;
    bool IsDead = false;
    ::PlayerType PlayerType = ::PlayerType::Player;
    int Vip = 0, Rating = 0, GameName = 0;

    bool IsMyPlayer() const;

    static std::shared_ptr<VirtualPlayer> Of(const std::shared_ptr<RelayPlayer>& player);  // as his properties say now
};
