/*
 * Reads player properties with a fallback for no player or no such property, and writes several
 * room properties in one call.
 */
#include "RoomValues.h"

#include "PlayerTeam.h"

int RoomValues::GetPlayerInt(const Player& player, const std::string& name) {
    return player ? player->Properties().Get<int32_t>(name).value_or(0) : 0;
}
bool RoomValues::GetPlayerBool(const Player& player, const std::string& name) {
    return player && player->Properties().Get<bool>(name).value_or(false);
}
// No player or an empty name gives an empty text, while a player without the property gives none.
std::optional<std::string> RoomValues::GetPlayerString(const Player& player, const std::string& name) {
    return player && !name.empty() ? player->Properties().Get<std::string>(name) : "";
}
bool RoomValues::IsPlayerInMyTeam(const Player& player) { return GetPlayerInt(player, "Team") == PlayerTeam::Mine; }

void RoomValues::SetRoomStrings(const std::vector<std::string>& Keys, const std::vector<std::string>& Values) {
    RelayProperties changes;
    for (size_t i = 0; i < std::min(Keys.size(), Values.size()); i++) changes.Set(Keys[i], Values[i]);
    Relay::SetRoomProperties(changes);
}
