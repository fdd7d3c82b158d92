#include "RoomFilter.h"

#include "ConfigurationValues.h"
#include "Engine/Log/Log.h"
#include "Engine/Rooms/Relay.h"
#include "GroupController.h"
#include "Maps.h"
#include "ModeRestrictController.h"
#include "ModeRules.h"
#include "PlayersMap.h"
#include "RatingController.h"

namespace {
    int Number(const RelayRoom& room, const char* name) { return room.properties.Get<int>(name).value_or(0); }
    bool Flag(const RelayRoom& room, const char* name) { return room.properties.Get<bool>(name).value_or(false); }
    bool IsCustom(const RelayRoom& room) { return RoomFilter::IsCustom(room); }
    // In the tables. One that a player has built has a name of its own.
    std::string MapOf(const RelayRoom& room) {
        return IsCustom(room) ? PlayersMap::Name : room.properties.Get<std::string>("Map").value_or("");
    }

    struct Test {
        const char* why;  // it doesn't suit him
        std::function<bool(const RelayRoom&)> suits;
    };
    bool Suits(const RelayRoom& room, const std::vector<Test>& tests) {
        for (const Test& test : tests) {
            if (test.suits(room)) continue;
            Log::Information("The room " + room.name + " is left out: " + test.why);
            return false;
        }
        return true;
    }
    std::vector<RelayRoom> All(const std::vector<Test>& tests) {
        std::vector<RelayRoom> rooms = Relay::Rooms();
        std::erase_if(rooms, [&](const RelayRoom& room) { return !Suits(room, tests); });
        return rooms;
    }

    // A room that doesn't say whether it is hidden isn't one of ours.
    const Test isVisible{"it is hidden",
        [](const RelayRoom& room) { return room.isVisible && !room.properties.Get<bool>("Invis").value_or(true); }};
    const Test isToChoose{"it takes whoever comes",
        [](const RelayRoom& room) { return !ModeRules::Of(Number(room, "Mode")).gathersAll; }};
    const Test hasPlaces{"it is full", [](const RelayRoom& room) { return !RoomFilter::IsFull(room); }};
    const Test isOpen{"it has a password", [](const RelayRoom& room) { return !room.hasPassword; }};
    const Test isRegular{"a player has built its map", [](const RelayRoom& room) { return !IsCustom(room); }};
    const Test hasItsMode{"its map is unknown, or lacks the mode", [](const RelayRoom& room) {
                              return Maps::MapExistInGameData(MapOf(room)) &&
                                  std::ranges::count(Maps::Get(MapOf(room)).Modes, Number(room, "Mode"));
                          }};
    const Test hasRoomForAll{"it has fewer places than its map",
        [](const RelayRoom& room) { return room.maxPlayers == Maps::Get(MapOf(room)).MaxPlayers; }};
    const Test fitsGroup{"the squad doesn't fit", [](const RelayRoom& room) {
                             const int free =
                                 room.maxPlayers > 0 ? room.maxPlayers - room.playerCount : GroupController::Size();
                             const bool hasOpponents = IsCustom(room) || room.playerCount >= GroupController::Size();
                             return !GroupController::IsLeader() || (hasOpponents && free >= GroupController::Size());
                         }};
    const Test fitsLevel{"it is for players of another level", [](const RelayRoom& room) {
                             return std::abs(GroupController::GetMaxLevel() - Number(room, "Level")) <=
                                 ConfigurationValues::GetConfigInt("RoomLevelSpreadRange_");
                         }};
    const Test fitsTier{"it is for another class of players", [](const RelayRoom& room) {
                            return RatingController::GetRatingTier(GroupController::GetMaxLevel()) ==
                                RatingController::GetRatingTier(Number(room, "Level"));
                        }};
    const Test mayPlay{"its mode or map needs a higher level", [](const RelayRoom& room) {
                           const int mode = Number(room, "Mode"), level = GroupController::GetMaxLevel();
                           if (mode > 0 && level < ModeRestrictController::GetMinimumLevelForMode(mode)) return false;
                           return !Maps::MapExistInGameData(MapOf(room)) || level >= Maps::Get(MapOf(room)).Level;
                       }};
    // On a map that a player has built everybody may play.
    Test OfEquals(const Test& test) {
        return {test.why, [test](const RelayRoom& room) { return IsCustom(room) || test.suits(room); }};
    }
    Test HasMode(int mode) {
        return {"it is of another mode",
            [mode](const RelayRoom& room) { return mode == 0 || Number(room, "Mode") == mode; }};
    }
}

std::vector<RelayRoom> RoomFilter::FilterRooms(int mode, bool customMap, const std::string& map, int waits) {
    if (mode < 0) mode = ModeRestrictController::GetRandomBasicOnlineMode();
    if (ModeRules::Of(mode).gathersAll)
        return All({HasMode(mode), isVisible, isRegular, hasItsMode, hasRoomForAll, fitsGroup, isOpen, hasPlaces});
    const Test ofThatKind{"it is on another kind of map", [&](const RelayRoom& room) {
                              return IsCustom(room) == customMap && !(customMap && Flag(room, "IsLowRating"));
                          }};
    const Test ofThatMap{
        "it is on another map", [&](const RelayRoom& room) { return map.empty() || MapOf(room) == map; }};
    const Test ofEquals{"its players are stronger or weaker", [&](const RelayRoom& room) {
                            return RatingController::Instance().IsRoomInRange(Number(room, "RoomRate"), waits);
                        }};
    return All({isToChoose, ofThatKind, ofThatMap, OfEquals(ofEquals), HasMode(mode), isVisible, OfEquals(fitsLevel),
        OfEquals(fitsTier), OfEquals(mayPlay), hasItsMode, fitsGroup, isOpen, hasPlaces});
}

std::vector<RelayRoom> RoomFilter::RoomsToChoose(int mode) {
    const Test ofEquals{"its players are stronger or weaker", [](const RelayRoom& room) {
                            return RatingController::Instance().IsInPlayerMaxRange(Number(room, "RoomRate"));
                        }};
    return RatingController::Instance().SortRoomsByRating(All({isToChoose, isVisible, fitsGroup, OfEquals(mayPlay),
        OfEquals(fitsLevel), OfEquals(fitsTier), OfEquals(ofEquals), hasItsMode, HasMode(mode)}));
}

bool RoomFilter::IsOneInCreation(int mode) {
    return std::ranges::any_of(Relay::Rooms(), [&](const RelayRoom& room) {
        return Flag(room, "isCreation") && Suits(room, {isToChoose, HasMode(mode), isRegular, mayPlay, isOpen});
    });
}
