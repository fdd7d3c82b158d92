#include "MapRating.h"

#include "Dal/DAL/Api/MapCraftAPI.h"
#include "Dal/DAL/Settings.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Style.h"
#include "RoomValues.h"

bool MapRating::IsWanted() {
    return RoomValues::GetRoomLong("BuildedMapID") &&
        RoomValues::GetRoomLong("BuildedMapAuthor") != DAL::Settings::UserId();
}

void MapRating::Vote(int stars) {
    Show(stars, "leave.rate");
    const uint8_t vote = uint8_t(Clamp(stars, 1, int(_stars.size())));
    const auto reply = DAL::Legacy::MapCraftAPI::Vote(RoomValues::GetRoomLong("BuildedMapID"), vote);
    const auto thank = [this, stars](const Marrow::Common::Response& answer) {
        answer.NoError() ? Show(stars, "leave.rate.thanks") : Show(0, "0188");
    };
    reply->Subscribe({this, thank});
    reply->Catch({this, [this](const std::string&) { Show(0, "0188"); }});
}
void MapRating::Show(int stars, const char* text) const {
    for (size_t i = 0; i < _stars.size(); i++) _stars[i]->SetColor(Style::ColorOf(int(i) < stars ? "accent" : "faint"));
    _question->SetText(Localization::Text(text));
}
