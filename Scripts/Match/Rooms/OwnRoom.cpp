#include "OwnRoom.h"

#include "Engine/Data/Localization.h"
#include "Engine/Maths/Random.h"
#include "Engine/Rooms/Relay.h"
#include "Engine/Text/Guid.h"
#include "Engine/Text/Text.h"
#include "GameMode.h"
#include "GroupController.h"
#include "Maps.h"
#include "ModeRestrictController.h"
#include "ModeRules.h"
#include "NetworkBuilderController.h"
#include "UserData.h"
#include "UserMaps.h"

static bool IsTaken(const std::string& name) { return std::ranges::count(Relay::Rooms(), name, &RelayRoom::name) > 0; }
std::string OwnRoom::FreeName() {
    std::string name;
    do name = Localization::Text("0639") + std::to_string(Random::Between(1, 10000));
    while (IsTaken(name));
    return name;
}
std::string OwnRoom::NameOnOwnMap() { return IsTaken(UserData::Name) ? FreeName() : UserData::Name; }

std::string OwnRoom::WhyTooEarly() {
    const int level = ModeRestrictController::GetMinimumLevelForMode(int(GameMode::TeamBattle));
    return UserData::Level < level ? Localization::Text("rooms.ownMapLevel", level) : "";
}
std::string OwnRoom::WhyNotOnOwnMap() {
    if (const std::string early = WhyTooEarly(); !early.empty()) return early;
    const UserMaps::Map* const map = UserMaps::GetMapData(1);
    if (!map) return Localization::Text(UserMaps::IsKnown() ? "map.none" : "map.notLoaded");
    return map->IsFinished() ? "" : Localization::Text("0876");
}
std::string OwnRoom::HowToGet() {
    const std::string why = WhyNotOnOwnMap();
    return why.empty() ? Localization::Text("rooms.openOne") : why;
}

// What others read of it. They find it when its map is there, or at once where all wait together.
RoomOptions OwnRoom::On(const std::string& map, const ModeRules& mode) {
    RoomOptions options;
    options.maxPlayers = Maps::Get(map).MaxPlayers;
    options.properties = {{"Invis", !mode.gathersAll}, {"Mode", int(mode.mode)}, {"Level", GroupController::GetMaxLevel()}, {"Map", map}, {"IsCustomMap", false},
        {"BattleUID", Guid::Make().Print()}, {"RoomRate", GroupController::GetMaxRating()}, {"FinishTime", 0}, {"isCreation", true}};
    if (mode.isTeamMode && !mode.isFriendly) options.properties.Set("RoomWarmUp", true);
    options.listedKeys = {"Invis", "Mode", "Level", "Map", "IsCustomMap", "RoomRate", "isCreation"};
    if (map != NetworkBuilderController::Map) return options;
    const std::string name = Text::Cut(UserMaps::GetMapData(1)->mapName.value_or(""), 0, 30);
    options.properties.Merge({{"Map", name}, {"IsCustomMap", true}, {"IsBuildedMap", true}, {"IsLowRating", false}, {"BuildedMapName", name}});
    for (const char* const key : {"IsBuildedMap", "IsLowRating", "BuildedMapName"}) options.listedKeys.push_back(key);
    return options;
}
