/*
 * Writes a room's data into the labels and the lock of one slot; a missing property counts as
 * empty, false or 0.
 */
#include "RoomSlot.h"

#include "Engine/Text/Text.h"
#include "Maps.h"

void RoomSlot::Init(const RelayRoom& room) {
    const std::string map = room.properties.Get<std::string>("Map").value_or("");
    const bool isCustom = room.properties.Get<bool>("IsCustomMap").value_or(false);
    _level->SetText(std::to_string(room.properties.Get<int>("Level").value_or(0)));
    _roomName->SetText(room.name);
    // Only a map of the game data that isn't custom gets a localized name; the others show the raw
    // one.
    _mapName->SetText(isCustom || !Maps::MapExistInGameData(map) ? map : Maps::GetLocalizedName(map));
    _players->SetText(Text::Format("{0}/{1}", room.playerCount, room.maxPlayers));
    _lockObject->SetActive(room.hasPassword);
}
