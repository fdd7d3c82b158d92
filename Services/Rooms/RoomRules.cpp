#include "RoomRules.h"

#include <cmath>

#include "Engine/Text/Text.h"

using Content = RoomRules::Content;
using Wish = RoomRules::Wish;

namespace {
    // --- What a value may be

    bool Flag(const Content& value) { return std::holds_alternative<bool>(value); }
    std::optional<double> NumberOf(const Content& value) { return RelayProperties{{"", value}}.Get<double>(""); }
    auto Number(double least, double most) {
        return [=](const Content& value) {
            const std::optional<double> number = NumberOf(value);
            return number && *number >= least && *number <= most;
        };
    }
    const auto Moment = Number(0, 1e10);  // seconds
    auto Bytes(size_t longest) {
        return [=](const Content& value) {
            const auto* const text = std::get_if<std::string>(&value);
            return text && text->size() <= longest;
        };
    }
    // So many letters in any language: some take four bytes.
    auto Name(size_t longest) {
        return [=, isShort = Bytes(4 * longest)](const Content& value) {
            return isShort(value) && Text::Length(std::get<std::string>(value)) <= longest;
        };
    }
    // Users with a comma between them, as many as he may expect when he comes in.
    bool Squad(const Content& value) {
        constexpr size_t longestId = 19;
        const size_t most = RoomRules().mostExpected;
        const auto* const text = std::get_if<std::string>(&value);
        return text && text->size() <= most * (longestId + 1) && size_t(std::ranges::count(*text, ',')) < most;
    }

    // --- When it fits. A driven game on a busy machine is slow, and what it does is long past for the rooms.

    constexpr const char* created = "RoomCreateTime";
    constexpr const char* start = "StartTime";
    constexpr const char* plan = "PlannedZoneReducing";
    constexpr const char* day = "StartDayTime";
    constexpr const char* defeated = "Defeated";

    // As games reckon it: their clock begins anew after 2^32 milliseconds, but not in the middle of a match.
    double ClockOf(const RelayProperties& room, double now) {
        constexpr double round = 4294967.296;
        const double clock = std::fmod(now, round);
        return clock + round / 2 < room.Get<double>(created).value_or(0) ? clock + std::ceil(round) : clock;
    }
    bool IsNow(const Wish& wish) {
        constexpr double ahead = 5, slow = 3600;
        const double since = ClockOf(wish.room, wish.now) - *NumberOf(wish.value);
        return since > -ahead && since < slow;
    }
    // Whoever comes waits there until all begin at once.
    bool GathersAll(const RelayProperties& room) {
        constexpr int modes[] = {7};  // those with `gathersAll` in Modes.cpp
        return std::ranges::count(modes, room.Get<int>("Mode").value_or(0)) > 0;
    }
    bool HasPlan(const RelayProperties& room) { return !room.Get<std::string>(plan).value_or("").empty(); }
    // Below 0 it has passed. None before anybody has said when it is.
    std::optional<double> UntilStart(const RelayProperties& room, double now) {
        const double moment = room.Get<double>(start).value_or(0);
        return moment > 0 ? std::optional(moment - ClockOf(room, now)) : std::nullopt;
    }
    // With its plan, or when that should long have come.
    bool HasBegun(const RelayProperties& room, double now) {
        constexpr double late = 20;
        return GathersAll(room) && (HasPlan(room) || UntilStart(room, now).value_or(0) < -late);
    }
    bool IsFirst(const Wish& wish) { return !wish.isAgain; }
    bool IsThere(const Wish& wish) { return wish.his.Get<bool>("InBattle") == true; }

    // Whoever reaches the island first sets the start; so does the next one
    // when those who waited before have gone. Who isn't there has no say.
    bool IsToBeSet(const Wish& wish) {
        constexpr double lastMoment = 3;
        if (HasPlan(wish.room) || !IsThere(wish)) return false;
        const std::optional<double> left = UntilStart(wish.room, wish.now);
        return !left || (wish.inBattle <= 1 && *left < lastMoment);
    }
    // Then the master may put it off, but to no more than some minutes after others have come to wait with him, and
    // bring it forward when nobody is on his way any more. So whoever comes in is there in time.
    bool MayStart(const Wish& wish) {
        constexpr double soonest = 2.5, latest = 180, patience = 180;
        if (!GathersAll(wish.room)) return wish.isMaster;
        const double wanted = *NumberOf(wish.value) - ClockOf(wish.room, wish.now);
        const bool leavesTime = wanted < latest && (wanted > soonest || wish.people == 1);
        if (IsToBeSet(wish)) return leavesTime;
        if (!wish.isMaster || !IsThere(wish) || HasPlan(wish.room)) return false;
        if (wanted > UntilStart(wish.room, wish.now)) return leavesTime && wish.sinceMet + wanted < patience;
        return wish.inBattle == wish.people;
    }
    // The master plans at the start. If he doesn't, or nobody can use it, the others do, each of them once.
    bool MayPlan(const Wish& wish) {
        constexpr double early = 5, late = 15;
        const std::optional<double> left = UntilStart(wish.room, wish.now);
        return left && IsFirst(wish) && *left < (wish.isMaster ? early : -late);
    }
    // Nobody comes back to life on the island. On the way there he may have fallen out of the map.
    bool MayRise(const Wish& wish) {
        constexpr double way = 90;
        const bool rises = wish.his.Get<bool>(defeated) == true && wish.value == Content(false);
        return !rises || !HasPlan(wish.room) || UntilStart(wish.room, wish.now).value_or(0) > -way;
    }
}

// The hardest fight that was seen: 10 hits, 6 blasts and 23 states a second. A gun whose rounds burst hits four people
// 16 times a second.
const RoomRules& RoomRules::OfThisGame() {
    using enum Who;
    static const RoomRules rules{
        .ofRoom{
            // in the lobby
            {"Mode", Opener, Number(-100, 100)},
            {"Map", Opener, Name(100)},
            {"IsCustomMap", Opener, Flag},
            {"BuildedMapID", Opener, Number(0, 1e18)},
            {"BuildedMapAuthor", Opener, Number(0, 1e18)},
            {"BuildedMapName", Opener, Name(100)},
            {"IsBuildedMap", Opener, Flag},
            {"IsLowRating", Opener, Flag},
            {"Level", Opener, Number(0, 1000)},
            {"RoomRate", Master, Number(0, 1'000'000)},
            {"isCreation", Master, Flag},
            {"Invis", Master, Flag},
            // a match with a limited time
            {"BattleUID", Opener, Bytes(36)},
            {"RoomWarmUp", Master, Flag},
            {"Active", Master, Flag},
            {"FinishTime", Master, Moment},
            // a battle royale
            {created, Everybody, Moment, [](const Wish& wish) { return IsToBeSet(wish) && IsNow(wish); }},
            {"MinPlayers", Everybody, Number(1, 100), IsToBeSet},
            {start, Everybody, Moment, MayStart},
            {day, Everybody, Moment, [](const Wish& wish) { return IsNow(wish) && !wish.room.Get<int64_t>(day); }},
            {plan, Everybody, Bytes(16 << 10), MayPlan},
        },
        .ofPlayer{
            {"Level", Owner, Number(0, 255)},
            {"Rate", Owner, Number(0, 1'000'000)},
            {"Team", Owner, Number(-1, 2)},
            {"Partner", Owner, Flag},
            {"Game", Owner, Number(0, 1000)},
            {"InBattle", Owner, Flag},
            {"Kills", Owner, Number(0, 10'000)},
            {"Deaths", Owner, Number(0, 10'000)},
            {"Exp", Owner, Number(0, 1'000'000)},
            {"HP", Owner, Number(-100'000, 100'000)},
            {"Armor", Owner, Number(-100'000, 100'000)},
            {"MostArmor", Owner, Number(0, 10'000)},
            {"Power", Owner, Number(0, 10'000)},
            {"Suits", Owner, Number(0, 10'000)},
            {"Skin", Owner, Bytes(RoomLimits::text)},
            {"LastGunSet", Owner, Number(-1, 10'000)},
            {"Squad", Owner, Squad},
            {defeated, Owner, Flag, MayRise},
        },
        .objects{
            {.path = "Player", .most = 1, .isFigure = true},
            {.path = "Pickups/Pickups", .most = 60, .isOfRoom = true},
            {.path = "CapturePoint/CapturePointSync", .most = 1, .isOfRoom = true},
        },
        .calls{
            {"GetDamage", 100},
            {"CreateOnOthers", 10},
            {"DestroyOnOthers", 10},
            {"TellObjects", 2},
            {"TakeObjects", 5},
            {"IncomingMessage", 1},
            {"ChangeSkinRemote", 0.5},
            {"DataPreparedToLoad", 0.1},
            {"BRDisconected", 0.1, Survivor},
            // what one does and wears
            {"Death", 0.5},
            {"Rebirth", 0.5},
            {"CorrectPosition", 2},
            {"Jump", 5},
            {"WeaponName", 20},
            {"Disarm", 5},
            {"Reloading", 5},
            {"SetHasArmor", 10},
            {"BreakArmor", 10},
            {"WearClones", 5},
            {"StartAnimation", 5},
            {"Open", 5},
            // things that fly, lie about or go off
            {"Fly", 30},
            {"StickTo", 20},
            {"Burst", 20},
            {"Scatter", 20},
            {"Boom", 30},
            {"Picked", 5},
            {"PickedForever", 5},
            {"ComeBackAt", 20, Master},
            // the match
            {"SynchronizeGame", 5, Master},
            {"EndGame", 0.5, Master},
        },
        .messages{
            {ToRooms::AskTime, 10},
            {ToRooms::CreateRoom, 1},
            {ToRooms::JoinRoom, 1},
            {ToRooms::FindPeople, 2},
            {ToRooms::ChangeRoom, 20},
            {ToRooms::ShowRoom, 1},
            {ToRooms::ChangeMe, 30},
            {ToRooms::MakeMaster, 1},
            {ToRooms::Create, 20},
            {ToRooms::Destroy, 100},
            {ToRooms::Call, 200},
            {ToRooms::State, 60},
        },
        .inBattle = "InBattle",
        .dead = defeated,
        .squad = "Squad",
        .hasBegun = HasBegun,
    };
    return rules;
}
