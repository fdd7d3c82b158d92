/*
 * Takes the player's stars for the built map of the room and paints them at once, before the
 * server has answered.
 */
#include "MapRating.h"

#include "Dal/DAL/Api/MapCraftAPI.h"
#include "Dal/DAL/Settings.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Style.h"
#include "RoomValues.h"

bool MapRating::IsWanted() {
    // An id of 0 means that there is no built map to rate. His own map isn't offered either, nor
    // one whose vote was kept in this run.
    const int64_t map = RoomValues::GetRoomLong("BuildedMapID");
    return map && !_rated.contains(map) && RoomValues::GetRoomLong("BuildedMapAuthor") != DAL::Settings::UserId();
}

void MapRating::Vote(int stars) {
    Show(stars, "leave.rate");
    const uint8_t vote = uint8_t(Clamp(stars, 1, int(_stars.size())));
    const int64_t map = RoomValues::GetRoomLong("BuildedMapID");
    // If he presses 3 stars and then 5, the answer to the first carries number 1 while _votes is
    // 2, so it leaves the display alone. The map still enters _rated, even when the panel is gone.
    const auto tell = [panel = Ref(this), map, stars, number = ++_votes](bool isKept) {
        if (isKept) _rated.insert(map);
        if (!panel || panel->_votes != number) return;
        isKept ? panel->Show(stars, "leave.rate.thanks") : panel->Show(0, "0188");
    };
    const auto reply = DAL::Legacy::MapCraftAPI::Vote(map, vote);
    // An answer with an error counts as a failure, just like none: the stars go out.
    reply->Subscribe([tell](const Marrow::Common::Response& answer) { tell(answer.NoError()); });
    reply->Catch([tell](const std::string&) { tell(false); });
}
void MapRating::Show(int stars, const char* text) const {
    for (size_t i = 0; i < _stars.size(); i++) _stars[i]->SetColor(Style::ColorOf(int(i) < stars ? "accent" : "faint"));
    _question->SetText(Localization::Text(text));
}
