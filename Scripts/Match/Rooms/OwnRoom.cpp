/*
 * Decides whether the player may open a room on his own map, finds a name for it and fills in the
 * options with which it is created. Names are checked only against the rooms that are listed, so
 * creation can still fail on one.
 */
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
#include "PlayersMap.h"
#include "UserData.h"

static bool IsTaken(const std::string& name) { return std::ranges::count(Relay::Rooms(), name, &RelayRoom::name) > 0; }
std::string OwnRoom::FreeName() {
    std::string name;
    // The upper bound is left out, so the numbers run from 1 to 9999; a taken one is simply drawn
    // again.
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
    const std::string early = WhyTooEarly();
    // The level comes first: the map builder is asked only when that is high enough.
    return early.empty() ? PlayersMap::Now->WhyNoneToPlay() : early;
}
std::string OwnRoom::HowToGet() {
    const std::string why = WhyNotOnOwnMap();
    return why.empty() ? Localization::Text("rooms.openOne") : why;
}

// What others read of it. They find it when its map is there, or at once where all wait together.
RoomOptions OwnRoom::On(const std::string& map, const ModeRules& mode) {
    RoomOptions options;
    options.maxPlayers = Maps::Get(map).MaxPlayers;
    // Unless the mode gathers all, Invis stays true until the master enters the battle and clears
    // it together with isCreation.
    options.properties = {{"Invis", !mode.gathersAll}, {"Mode", int(mode.mode)},
        {"Level", GroupController::GetMaxLevel()}, {"Map", map}, {"IsCustomMap", false},
        {"BattleUID", Guid::Make().Print()}, {"RoomRate", GroupController::GetMaxRating()}, {"FinishTime", 0},
        {"isCreation", true}};
    if (mode.isTeamMode && !mode.isFriendly) options.properties.Set("RoomWarmUp", true);
    options.listedKeys = {"Invis", "Mode", "Level", "Map", "IsCustomMap", "RoomRate", "isCreation"};
    // For a built map the title, cut to 30, now replaces the table's name in Map; the player limit
    // above still needed that name.
    if (map != PlayersMap::Name) return options;
    const std::string name = Text::Cut(PlayersMap::Now->Title(), 0, 30);
    options.properties.Merge({{"Map", name}, {"IsCustomMap", true}, {"IsBuildedMap", true}, {"IsLowRating", false},
        {"BuildedMapName", name}});
    for (const char* const key : {"IsBuildedMap", "IsLowRating", "BuildedMapName"}) options.listedKeys.push_back(key);
    return options;
}
