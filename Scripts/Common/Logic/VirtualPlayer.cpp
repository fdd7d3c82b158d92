/*
 * Takes a snapshot of a room player's properties as a match record, and tells whether a record is
 * that of this machine's player.
 */
#include "VirtualPlayer.h"

#include "Engine/Rooms/Relay.h"

bool VirtualPlayer::IsMyPlayer() const {
    // The type is asked first, so a bot is never taken for him, whatever its Id.
    return PlayerType == ::PlayerType::Player && Id == std::to_string(Relay::LocalPlayer()->ActorNumber());
}

std::shared_ptr<VirtualPlayer> VirtualPlayer::Of(const std::shared_ptr<RelayPlayer>& player) {
    // What isn't set reads as 0, and so does Team, though a fresh record starts with 1.
    const auto read = [&](const char* name) { return player->Properties().Get<int>(name).value_or(0); };
    auto made = std::make_shared<VirtualPlayer>();
    made->Id = std::to_string(player->ActorNumber());
    made->Nickname = player->nickname;
    if (!player->Properties().Get<bool>("Partner").value_or(false)) made->userId = player->UserId();
    made->Kills = read("Kills");
    made->Deaths = read("Deaths");
    made->Exp = read("Exp");
    made->Team = read("Team");
    made->IsDead = player->Properties().Get<bool>("Defeated").value_or(false);
    made->Vip = read("Vip");
    made->Rating = read("Rate");
    made->GameName = read("Game");
    return made;
}
