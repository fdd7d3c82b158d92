#pragma once
#include <memory>
#include <string>

#include "Engine/Rooms/Relay.h"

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

    bool IsMyPlayer() const { return PlayerType == ::PlayerType::Player && Id == std::to_string(Relay::LocalPlayer()->ActorNumber()); }

    // As his properties say now.
    static std::shared_ptr<VirtualPlayer> Of(const std::shared_ptr<RelayPlayer>& player) {
        const auto read = [&](const char* name) { return player->Properties().Get<int>(name).value_or(0); };
        auto made = std::make_shared<VirtualPlayer>();
        made->Id = std::to_string(player->ActorNumber());
        made->Nickname = player->nickname;
        if (!player->Properties().Get<bool>("Partner").value_or(false)) made->userId = player->UserId();
        made->Kills = read("Kills"), made->Deaths = read("Deaths"), made->Exp = read("Exp"), made->Team = read("Team");
        made->IsDead = player->Properties().Get<bool>("Defeated").value_or(false);
        made->Vip = read("Vip"), made->Rating = read("Rate"), made->GameName = read("Game");
        return made;
    }
};
