/*
 * Loads the player's map from the services, saves it there, and keeps the last saved map and the
 * draft in the account's settings on this machine. Maps are compared by version, a hash of their
 * content: Known() is what the services have, _basis is what the builder began with. GetUserMaps
 * fills _maps and then lets CheckLastSaved settle what was saved here against what came back.
 * BeginToBuild has to come before KeepDraft, UpdateMapData and IsOtherNewer, as these three rely
 * on _basis.
 */
#include "UserMaps.h"

#include <algorithm>

#include "Dal/DAL/Api/MapCraftAPI.h"
#include "Engine/Data/Bytes.h"
#include "Engine/Data/Json.h"
#include "PostponeController.h"
#include "SaveNotice.h"
#include "TextureTexts.h"

using DAL::Legacy::MapCraftAPI;

static constexpr const char *lastSaved = "MapLastSaved", *draft = "MapDraft", *preview = "BuildedMapPreview_";

namespace {
    // What this machine keeps of a map that was built here.
    struct Workpiece {
        UserMaps::Map Map;
        std::vector<std::string> Before;  // the versions that were saved before it, the latest last
        bool Waits = false;               // was saved while nobody knew what there was

        // The version this map was made from. CheckLastSaved sends a map again only when the
        // services still have exactly this one.
        std::string Basis() const { return Before.empty() ? "" : Before.back(); }
        DESCRIBE(Workpiece, (), (Map, Before, Waits))
    };
}

// Hashes the JSON that is written here, so equal maps have equal versions. No map gives "", which
// is a version too: two sides without a map agree.
static std::string VersionOf(const UserMaps::Map* map) { return map ? Bytes::Md5(Json::Write(*map)) : ""; }
static std::string Print(const Workpiece& kept) { return Bytes::ToBase64(Bytes::Compress(Json::Write(kept))); }
// Nothing for an empty setting as well as for one that can't be decoded, expanded or read; the
// callers treat both as not there.
static std::optional<Workpiece> Kept(const char* setting) {
    const std::string text = StoredSettings::Account().Get(setting, "");
    if (text.empty()) return {};
    Workpiece kept;
    const std::optional<std::string> bytes = Bytes::FromBase64(text);
    const std::optional<std::string> json = bytes ? Bytes::Expand(*bytes) : std::nullopt;
    if (json && Json::Read(*json, kept)) return kept;
    Log::Error("A map that was built here can't be read");
    return {};
}

// --- What the player has saved

ServerCopy UserMaps::_copy{MapCraftAPI::Map.set, &UserMaps::GetUserMaps};

Routine UserMaps::GetUserMaps() {
    const auto reply = _copy.Asked(MapCraftAPI::LoadMap());
    co_await reply->WaitUntilComplete();
    MapCraftAPI::MapInfo info;
    // Without a usable reply the maps and _unreadable stay as they were, and nothing is compared.
    if (!_copy.TakeChoice(reply, info)) co_return;
    const std::string text = info.Data.value_or("");
    Map map;
    const bool isRead = !text.empty() && Json::Read(text, map);
    // A map that can't be read has no JSON of ours to hash, so its raw text gives the version.
    // Known() then differs from "", and the map isn't mistaken for none.
    _unreadable = isRead || text.empty() ? "" : Bytes::Md5(text);
    if (!_unreadable.empty()) Log::Error("The player's map can't be read");
    SetMaps(isRead ? std::vector{map} : std::vector<Map>());
    CheckLastSaved();
}
std::string UserMaps::Known() { return _unreadable.empty() ? VersionOf(GetMapData(1)) : _unreadable; }
bool UserMaps::IsKnown() { return _copy.MayWrite(); }
// The pointer leads into _maps and holds only until the next SetMaps. With one map, 1 gives the
// first entry, while 0 and 2 give none.
const UserMaps::Map* UserMaps::GetMapData(int mapNumber) {
    return mapNumber >= 1 && size_t(mapNumber) <= _maps.size() ? &_maps[size_t(mapNumber) - 1] : nullptr;
}
Texture UserMaps::GetMapPreview(int mapNumber) {
    return TextureTexts::ConverStringToPicture(StoredSettings::Account().Get(preview + std::to_string(mapNumber), ""));
}

// What was saved here last may not have arrived. If the services have what it was made of, it is sent now. If another
// machine has saved meanwhile, or if they have gone back to what they had before, he decides: it is a draft again.
void UserMaps::CheckLastSaved() {
    const std::optional<Workpiece> last = Kept(lastSaved);
    if (last && Known() != VersionOf(&last->Map)) {
        const auto isMap = [](const DAL::DataTransportTask& change) { return change.Route() == MapCraftAPI::Map.set; };
        // Missing is what was saved while nothing was known, or what the services have refused.
        const bool isMissing = last->Waits || std::ranges::any_of(PostponeController::Refused(), isMap);
        if (isMissing && Known() == last->Basis()) {
            // Written again without Waits, so that the next UpdateMapData counts this version
            // among those before it.
            PostponeController::SaveWith(lastSaved, Print({last->Map, last->Before}));
            return Save(last->Map);
        }
        // A version that was never seen here comes from elsewhere, so the picture of slot 1
        // doesn't show it. In the other cases the map becomes a draft, unless there is one
        // already. Its basis is its own version, which differs from Known(), so IsOtherNewer
        // answers true once he builds on it.
        if (!isMissing && !std::ranges::count(last->Before, Known()))
            StoredSettings::Account().Delete(preview + std::to_string(1));
        else if (!HasDraft()) StoredSettings::Account().Set(draft, Print({last->Map, {VersionOf(&last->Map)}}));
        StoredSettings::Account().Delete(lastSaved);
    }
    // Read afresh, as the draft may just have been written above. One that equals what the
    // services have holds no work of its own.
    if (const std::optional<Workpiece> kept = Kept(draft); kept && VersionOf(&kept->Map) == Known()) DropDraft();
}

// After this Known() gives the version of this map: it is put into _maps first, and an unreadable
// one no longer stands before it.
void UserMaps::Save(const Map& map) {
    SetMaps({map});
    _unreadable.clear();
    MapCraftAPI::SaveMap(map.mapName.value_or(""), true, map);
}
void UserMaps::UpdateMapData(int mapNumber, const Map& data, const Texture& picture) {
    constexpr size_t most = 20;  // versions
    if (mapNumber != USER_MAPS_COUNT) return;
    Workpiece last = Kept(lastSaved).value_or(Workpiece());
    // Has to run before Save, which changes Known(). With A known, saving B keeps {A}, and then
    // saving C keeps {A, B}. If B still waits, C takes its place and the list stays {A}: the
    // services never had B, so A remains the basis to compare with.
    if (!last.Waits) last.Before.push_back(IsKnown() ? Known() : _basis);
    // At most one version is added in a call, so taking away the oldest one is enough to stay at
    // 20.
    if (last.Before.size() > most) last.Before.erase(last.Before.begin());
    last.Map = data;
    last.Waits = !IsKnown();
    PostponeController::SaveWith(lastSaved, Print(last));
    // Empty text counts as no draft, for HasDraft as for Kept.
    PostponeController::SaveWith(draft, "");
    const std::string itsPicture = preview + std::to_string(mapNumber);
    if (picture) PostponeController::SaveWith(itsPicture, TextureTexts::ConvertTextureToString(picture));
    _basis = VersionOf(&data);
    // Otherwise the map stays marked as waiting, and CheckLastSaved decides about it after the
    // next successful load.
    if (IsKnown()) Save(data);
}
bool UserMaps::AreSent() { return IsKnown() && PostponeController::Unsent(MapCraftAPI::Map.set).empty(); }

// --- What the player works on

static std::optional<Workpiece> InWork() {
    if (const std::optional<Workpiece> kept = Kept(draft)) return kept;
    // _maps says nothing certain while it isn't known what he has, so the map last saved here goes
    // first.
    const std::optional<Workpiece> last = UserMaps::IsKnown() ? std::nullopt : Kept(lastSaved);
    const UserMaps::Map* const saved = last ? &last->Map : UserMaps::GetMapData(1);
    return saved ? std::optional(Workpiece{*saved, {VersionOf(saved)}}) : std::nullopt;
}
std::optional<UserMaps::Map> UserMaps::Newest() {
    const std::optional<Workpiece> kept = InWork();
    return kept ? std::optional(kept->Map) : std::nullopt;
}
// Gives the same map as Newest, but also notes its basis. For a draft that is the version it was
// begun with, not the draft's own, so a newer map is still noticed after a restart.
std::optional<UserMaps::Map> UserMaps::BeginToBuild() {
    const std::optional<Workpiece> kept = InWork();
    _basis = kept ? kept->Basis() : "";
    return kept ? std::optional(kept->Map) : std::nullopt;
}
bool UserMaps::HasDraft() { return !StoredSettings::Account().Get(draft, "").empty(); }
bool UserMaps::KeepDraft(const Map& map) { return SaveNotice::KeepDraft({{draft, Print({map, {_basis}})}}); }
void UserMaps::DropDraft() { StoredSettings::Account().Delete(draft); }
bool UserMaps::IsOtherNewer() { return IsKnown() && _basis != Known(); }
