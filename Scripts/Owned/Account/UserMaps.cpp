#include "UserMaps.h"

#include <algorithm>

#include "Dal/DAL/Api/MapCraftAPI.h"
#include "Engine/Data/Bytes.h"
#include "Engine/Data/Json.h"
#include "PostponeController.h"
#include "TextureTexts.h"

using DAL::Legacy::MapCraftAPI;

static constexpr const char *workpiece = "BuildedMap", *preview = "BuildedMapPreview_";

namespace {
    // What this machine keeps of the map that is built here.
    struct Workpiece {
        UserMaps::Map Map;
        std::string Basis;
        bool IsSaved = false;

        DESCRIBE(Workpiece, (), (Map, Basis, IsSaved))
    };
}

static std::string VersionOf(const UserMaps::Map* map) { return map ? Bytes::Md5(Json::Write(*map)) : ""; }
static std::string Print(const Workpiece& kept) { return Bytes::ToBase64(Bytes::Compress(Json::Write(kept))); }
static std::optional<Workpiece> ReadWorkpiece() {
    const std::string text = StoredSettings::Account().Get(workpiece, "");
    if (text.empty()) return {};
    Workpiece kept;
    const std::optional<std::string> bytes = Bytes::FromBase64(text), json = bytes ? Bytes::Expand(*bytes) : std::nullopt;
    if (json && Json::Read(*json, kept)) return kept;
    Log::Error("The map that was being built can't be read");
    return {};
}

// --- What he has saved

ServerCopy UserMaps::_copy{MapCraftAPI::Map.set, &UserMaps::GetUserMaps};

Routine UserMaps::GetUserMaps() {
    const auto reply = _copy.Asked(MapCraftAPI::LoadMap());
    co_await reply->WaitUntilComplete();
    MapCraftAPI::MapInfo info;
    if (!_copy.TakeChoice(reply, info)) co_return;
    SetMaps(info.Data ? std::vector{info.Map()} : std::vector<Map>());
    CheckLastSaved();
}
bool UserMaps::IsKnown() { return _copy.MayWrite(); }
const UserMaps::Map* UserMaps::GetMapData(int mapNumber) { return mapNumber >= 1 && size_t(mapNumber) <= _maps.size() ? &_maps[size_t(mapNumber) - 1] : nullptr; }
Texture UserMaps::GetMapPreview(int mapNumber) {
    const std::string text = StoredSettings::Account().Get(preview + std::to_string(mapNumber), "");
    if (text.empty()) return {};
    Texture picture = TextureTexts::ConverStringToTexture(text);
    picture.SetSmooth(true);
    return picture;
}

// The last one that was saved here may have arrived, and others after it. If the services still have what it was made of, it has not.
void UserMaps::CheckLastSaved() {
    std::optional<Workpiece> kept = ReadWorkpiece();
    const std::string known = VersionOf(GetMapData(1));
    if (!kept || !kept->IsSaved || known == VersionOf(&kept->Map)) return;
    if (known == kept->Basis) return SetMaps({kept->Map}), Save(kept->Map);
    const auto isMap = [](const DAL::DataTransportTask& change) { return change.Route() == MapCraftAPI::Map.set; };
    if (std::ranges::any_of(PostponeController::Refused(), isMap)) {
        kept->IsSaved = false;
        StoredSettings::Account().Set(workpiece, Print(*kept));
    } else StoredSettings::Account().Change({{workpiece, {}}, {preview + std::to_string(1), {}}});
}

void UserMaps::Save(const Map& map) { MapCraftAPI::SaveMap(map.mapName.value_or(""), true, map); }
void UserMaps::UpdateMapData(int mapNumber, const Map& data, const Texture& picture) {
    if (!IsKnown() || mapNumber != USER_MAPS_COUNT) return KeepDraft(data);
    PostponeController::SaveWith(workpiece, Print({data, VersionOf(GetMapData(mapNumber)), true}));
    if (picture) PostponeController::SaveWith(preview + std::to_string(mapNumber), TextureTexts::ConvertTextureToString(picture));
    SetMaps({data});
    _basis = VersionOf(&data);
    Save(data);
}
bool UserMaps::AreSent() { return IsKnown() && PostponeController::Unsent(MapCraftAPI::Map.set).empty(); }

// --- What he works on

static std::optional<Workpiece> InWork() {
    std::optional<Workpiece> kept = ReadWorkpiece();
    if (kept && !kept->IsSaved) return kept;
    const UserMaps::Map* const saved = UserMaps::IsKnown() ? UserMaps::GetMapData(1) : kept ? &kept->Map : nullptr;
    return saved ? std::optional(Workpiece{*saved, VersionOf(saved)}) : std::nullopt;
}
std::optional<UserMaps::Map> UserMaps::Newest() {
    const std::optional<Workpiece> kept = InWork();
    return kept ? std::optional(kept->Map) : std::nullopt;
}
std::optional<UserMaps::Map> UserMaps::BeginToBuild() {
    const std::optional<Workpiece> kept = InWork();
    _basis = kept ? kept->Basis : "";
    return kept ? std::optional(kept->Map) : std::nullopt;
}
bool UserMaps::HasDraft() {
    const std::optional<Workpiece> kept = ReadWorkpiece();
    return kept && !kept->IsSaved;
}
void UserMaps::KeepDraft(const Map& map) { StoredSettings::Account().Set(workpiece, Print({map, _basis, false})); }
void UserMaps::DropDraft() { StoredSettings::Account().Delete(workpiece); }
bool UserMaps::IsOtherNewer() { return IsKnown() && _basis != VersionOf(GetMapData(1)); }
