/*
 * Sifts the rooms that the relay lists through chains of small tests, each a reason for the log
 * and a condition. A room must pass the whole chain, and the first test that fails ends it, so a
 * later test may rely on an earlier one. The public methods differ in the chain they put together:
 * a search, a list to choose from, and a look for a room in creation. What a room says of itself
 * is read from its properties, and the squad's size and highest level stand for the player.
 */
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
    // A property that is missing, or of another type, counts as 0, so a room that names no level
    // is judged as level 0.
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
    // Only the first reason is logged, so the order of the tests decides what the log says.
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
    bool IsVisible(const RelayRoom& room) {
        return room.isVisible && !room.properties.Get<bool>("Invis").value_or(true);
    }
    bool IsToChoose(const RelayRoom& room) { return !ModeRules::Of(Number(room, "Mode")).gathersAll; }
    bool HasItsMode(const RelayRoom& room) {
        const std::string map = MapOf(room);
        // Looks the map up only once it is known to exist.
        return Maps::MapExistInGameData(map) && std::ranges::count(Maps::Get(map).Modes, Number(room, "Mode"));
    }
    // Doesn't ask whether the map exists: hasItsMode has to stand before it in a chain.
    bool HasRoomForAll(const RelayRoom& room) { return room.maxPlayers == Maps::Get(MapOf(room)).MaxPlayers; }
    // Only a leader is held to this, as he brings the squad along. With a squad of 3, a room for 8
    // suits him at 3 to 5 players: with 2 there are too few opponents, with 6 too few places. On a
    // map built by a player opponents aren't needed, and a room without a limit has places enough.
    bool FitsGroup(const RelayRoom& room) {
        const int size = GroupController::Size();
        const int free = room.maxPlayers > 0 ? room.maxPlayers - room.playerCount : size;
        const bool hasOpponents = IsCustom(room) || room.playerCount >= size;
        return !GroupController::IsLeader() || (hasOpponents && free >= size);
    }
    bool FitsLevel(const RelayRoom& room) {
        const int difference = std::abs(GroupController::GetMaxLevel() - Number(room, "Level"));
        return difference <= ConfigurationValues::GetConfigInt("RoomLevelSpreadRange_");
    }
    bool FitsTier(const RelayRoom& room) {
        const int mine = RatingController::GetRatingTier(GroupController::GetMaxLevel());
        return mine == RatingController::GetRatingTier(Number(room, "Level"));
    }
    // An unknown map passes here, since it has no level to compare; hasItsMode is what turns it
    // away. Mode 0 has no minimum either.
    bool MayPlay(const RelayRoom& room) {
        const int mode = Number(room, "Mode"), level = GroupController::GetMaxLevel();
        if (mode > 0 && level < ModeRestrictController::GetMinimumLevelForMode(mode)) return false;
        return !Maps::MapExistInGameData(MapOf(room)) || level >= Maps::Get(MapOf(room)).Level;
    }

    const Test isVisible{"it is hidden", &IsVisible};
    const Test isToChoose{"it takes whoever comes", &IsToChoose};
    const Test hasPlaces{"it is full", [](const RelayRoom& room) { return !RoomFilter::IsFull(room); }};
    const Test isOpen{"it has a password", [](const RelayRoom& room) { return !room.hasPassword; }};
    const Test isRegular{"a player has built its map", [](const RelayRoom& room) { return !IsCustom(room); }};
    const Test hasItsMode{"its map is unknown, or lacks the mode", &HasItsMode};
    const Test hasRoomForAll{"it has fewer places than its map", &HasRoomForAll};
    const Test fitsGroup{"the squad doesn't fit", &FitsGroup};
    const Test fitsLevel{"it is for players of another level", &FitsLevel};
    const Test fitsTier{"it is for another class of players", &FitsTier};
    const Test mayPlay{"its mode or map needs a higher level", &MayPlay};
    // On a map that a player has built everybody may play.
    Test OfEquals(const Test& test) {
        // The test is copied into the lambda, because the result is used after the argument may be
        // gone.
        return {test.why, [test](const RelayRoom& room) { return IsCustom(room) || test.suits(room); }};
    }
    // Mode 0 lets rooms of any mode through.
    Test HasMode(int mode) {
        const auto hasIt = [mode](const RelayRoom& room) { return mode == 0 || Number(room, "Mode") == mode; };
        return {"it is of another mode", hasIt};
    }
}

std::vector<RelayRoom> RoomFilter::FilterRooms(int mode, bool customMap, const std::string& map, int waits) {
    // Drawn once, before the tests, so that all rooms are measured by the same mode.
    if (mode < 0) mode = ModeRestrictController::GetRandomBasicOnlineMode();
    // Such a mode takes whoever comes: the kind of map, its name and the number of waits play no
    // part, and neither level nor rating is compared. The map must offer its full number of places
    // instead.
    if (ModeRules::Of(mode).gathersAll)
        return All({HasMode(mode), isVisible, isRegular, hasItsMode, hasRoomForAll, fitsGroup, isOpen, hasPlaces});
    const auto isOfThatKind = [&](const RelayRoom& room) {
        // A search for built maps passes over those flagged as low rated; the list to choose from
        // still shows them.
        return IsCustom(room) == customMap && !(customMap && Flag(room, "IsLowRating"));
    };
    const auto isOnThatMap = [&](const RelayRoom& room) { return map.empty() || MapOf(room) == map; };
    const auto isOfEquals = [&](const RelayRoom& room) {
        return RatingController::Instance().IsRoomInRange(Number(room, "RoomRate"), waits);
    };
    const Test ofThatKind{"it is on another kind of map", isOfThatKind};
    const Test ofThatMap{"it is on another map", isOnThatMap};
    const Test ofEquals{"its players are stronger or weaker", isOfEquals};
    // The tests above hold references to this call's arguments, so they mustn't be kept; All has
    // finished with them before it returns.
    return All({isToChoose, ofThatKind, ofThatMap, OfEquals(ofEquals), HasMode(mode), isVisible, OfEquals(fitsLevel),
        OfEquals(fitsTier), OfEquals(mayPlay), hasItsMode, fitsGroup, isOpen, hasPlaces});
}

std::vector<RelayRoom> RoomFilter::RoomsToChoose(int mode) {
    const auto isOfEquals = [](const RelayRoom& room) {
        return RatingController::Instance().IsInPlayerMaxRange(Number(room, "RoomRate"));
    };
    const Test ofEquals{"its players are stronger or weaker", isOfEquals};
    // Has neither isOpen nor hasPlaces, but fitsGroup still hides a full room from a leader, whose
    // squad would find no place there.
    return RatingController::Instance().SortRoomsByRating(All({isToChoose, isVisible, fitsGroup, OfEquals(mayPlay),
        OfEquals(fitsLevel), OfEquals(fitsTier), OfEquals(ofEquals), hasItsMode, HasMode(mode)}));
}

bool RoomFilter::IsOneInCreation(int mode) {
    return std::ranges::any_of(Relay::Rooms(), [&](const RelayRoom& room) {
        // mayPlay needs no OfEquals here, since isRegular has already turned away the built maps.
        // Rating, places and visibility aren't asked about.
        return Flag(room, "isCreation") && Suits(room, {isToChoose, HasMode(mode), isRegular, mayPlay, isOpen});
    });
}
