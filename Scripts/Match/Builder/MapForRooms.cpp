/*
 * Sends the player's own map to the services when he opens a room, and fetches the room's map for
 * those who play there. Store packs the map and answers with the properties that the room is to
 * carry, among them the map's number. Load takes that number, unpacks the map into
 * BuilderController::OfRoom and only then reports that it is ready. The class at the end offers
 * both through PlayersMap.
 */
#include "BuilderController.h"
#include "Dal/DAL/Api/MapCraftAPI.h"
#include "Dal/DAL/Settings.h"
#include "Engine/Data/Localization.h"
#include "PlayersMap.h"
#include "RoomValues.h"
#include "ServersDisk.h"
#include "SharedMap.h"

// The services keep the map of a room for whoever comes into it.

using DAL::Common::MapCacheAPI;

static const UserMaps::Map* Mine() { return UserMaps::GetMapData(1); }

// Both parameters are taken by value, as the routine still needs them after waiting, when the
// caller's may be gone. The answer comes once: with properties and an empty text, or without
// properties and with the reason.
static Routine Store(std::string title, std::function<void(const RelayProperties&, const std::string&)> answer) {
    const auto reply = MapCacheAPI::Save(SharedMap::Pack(*Mine()), title);
    co_await reply->WaitUntilComplete();
    if (reply->Succeeded() && reply->Result()->Value) {
        const auto id = *reply->Result()->Value;
        co_return answer({{"BuildedMapID", id}, {"BuildedMapAuthor", DAL::Settings::UserId()}}, "");
    }
    const std::string notice = ServersDisk::NoticeOf(reply->Exception().value_or(""));
    answer({}, Localization::Text(notice.empty() ? "0188" : notice));
}

// It may have been stored a moment ago, or by anybody.
static Routine Load(int64_t id, std::function<void()> isReady) {
    constexpr int tries = 3;
    constexpr float pause = 2;
    for (int i = 0; i < tries; i++) {
        // No pause before the first try, so three tries wait 4 seconds between them at most.
        if (i) co_await RealSeconds(pause);
        const auto reply = MapCacheAPI::Load(id);
        co_await reply->WaitUntilComplete();
        if (!reply->Result()) continue;  // nobody has answered
        // An answer without a map is final and isn't asked for again. isReady is then never
        // called, nor is it after the last try.
        if (!reply->Succeeded() || !reply->Result()->Value) co_return;
        const std::optional<UserMaps::Map> map = SharedMap::Read(SharedMap::Unpack(*reply->Result()->Value));
        if (!map) co_return;
        BuilderController::OfRoom = map;
        co_return isReady();
    }
}

namespace {
    class MapForRooms final : public PlayersMap {
        std::string WhyNoneToPlay() const override {
            // Only here is the text empty, so after an empty answer Mine() can be relied on by
            // Title and Share, which don't check it.
            if (Mine() && Mine()->IsFinished()) return "";
            if (!Mine() && !UserMaps::IsKnown()) return Localization::Text("map.notLoaded");
            if (UserMaps::HasDraft()) return Localization::Text("map.unsaved");  // what he has built since may be ready
            return Localization::Text(Mine() ? "0876" : "map.none");
        }
        std::string Title() const override { return Mine()->mapName.value_or(""); }
        Routine Share(const std::string& title,
            std::function<void(const RelayProperties&, const std::string&)> answer) const override {
            return Store(title, std::move(answer));
        }
        Routine Prepare(std::function<void()> isReady) const override {
            return Load(RoomValues::GetRoomLong("BuildedMapID"), std::move(isReady));
        }
    };
}
static const MapForRooms answers;
