/*
 * Fills one row of the room list from what the room publishes about itself; a property that is
 * missing counts as 0, false or empty, so the row can still be filled.
 */
#include "RoomSlot.h"

#include "ChatText.h"
#include "Engine/Data/Localization.h"
#include "Engine/Text/Text.h"
#include "Extenders.h"
#include "Maps.h"
#include "RatingController.h"
#include "TestParams.h"

void RoomSlot::Init(const RelayRoom& room) {
    const std::string map = room.properties.Get<std::string>("Map").value_or("");
    const bool isCustom = room.properties.Get<bool>("IsCustomMap").value_or(false);
    _level->SetText(std::to_string(room.properties.Get<int>("Level").value_or(0)));
    _roomName->SetText(StringExtender::CleanName(room.name));
    // Markup is taken out of a custom map's name before it is shown. If nothing is left of it, a
    // general text stands in.
    const std::string own = ChatText::Tidy(StringExtender::CleanBBCode(map));
    if (isCustom) _mapName->SetText(own.empty() ? Localization::Text("1050") : own);
    else _mapName->SetText(Maps::MapExistInGameData(map) ? Maps::GetLocalizedName(map) : map);
    _players->SetText(Text::Format("{0}/{1}", room.playerCount, room.maxPlayers));
    _lockObject->SetActive(room.hasPassword);
    // Comes last, since it adds to the texts set above.
    if (TestParams::IsDevelopment) ShowDetails(room);
}

// Its mode, the player's rating and that of the room.
void RoomSlot::ShowDetails(const RelayRoom& room) const {
    const auto number = [&](const char* name) { return room.properties.Get<int>(name).value_or(0); };
    _mapName->SetText(_mapName->Text() + Text::Format(" (M:{0})", number("Mode")));
    const int own = RatingController::Instance().PlayerRating();
    _players->SetText(_players->Text() + Text::Format(" ({0}/{1})", own, number("RoomRate")));
}
