/*
 * Keeps the player's modules, blocks and map for the map builder, and a cache of maps found by
 * number. Modules, blocks and the player's own map are changed through the transfer worker; votes
 * and the cache are dealt with at once.
 */
#include "MapCraftAPI.h"

#include "Calls.h"

auto DAL::Legacy::MapCraftAPI::GetModules() -> Reply<AloneValueResponse<int32_t>> {
    return GetValue<int32_t>(Modules.get);
}
auto DAL::Legacy::MapCraftAPI::SetModules(int amount) -> Reply<Response> {
    return SendFieldsLater(Modules.set, {{"amount", Number(amount)}});
}
auto DAL::Legacy::MapCraftAPI::SaveMap(
    const std::string& mapName, bool active, const Marrow::Legacy::MapCraft::BuildedMapData& data) -> Reply<Response> {
    MapInfo info;
    info.Name = mapName;
    info.IsActive = active;
    // The map becomes text inside the record. LoadMap returns that record as it is, so its caller
    // has to read the JSON again.
    info.Data = Json::Write(data);
    return SendValueLater(Map.set, info);
}
auto DAL::Legacy::MapCraftAPI::LoadMap() -> Reply<AloneValueResponse<MapInfo>> { return GetValue<MapInfo>(Map.get); }
auto DAL::Legacy::MapCraftAPI::SetBlocks(const std::vector<UserCraftBlock>& items) -> Reply<Response> {
    return SendListLater(Blocks.set, items);
}
auto DAL::Legacy::MapCraftAPI::GetBlocksAll() -> Reply<ListItemResponse<UserCraftBlock>> {
    return GetList<UserCraftBlock>(Blocks.get);
}
auto DAL::Legacy::MapCraftAPI::GetBlock(int16_t blockId) -> Reply<AloneValueResponse<UserCraftBlock>> {
    // Asks with the token, where GetBlocksAll names the user id.
    return Get<AloneValueResponse<UserCraftBlock>>(
        "api/Legacy/MapCraft/Block/Get/Alone", Param::Token, {{"itemId", Number(blockId)}});
}
auto DAL::Legacy::MapCraftAPI::Vote(int64_t mapId, uint8_t vote) -> Reply<Response> {
    // The vote is sent as digits, 1 as "1".
    return Get<Response>("api/Legacy/MapCraft/Vode", Param::Token, {{"mapId", Number(mapId)}, {"vote", Number(vote)}});
}

auto DAL::Common::MapCacheAPI::Save(const std::string& mapData, const std::string& mapName)
    -> Reply<AloneValueResponse<int64_t>> {
    // Can't go through SendLater, which returns a plain Response, while the caller needs the
    // number in this answer.
    return Send<AloneValueResponse<int64_t>>(
        Marrow::Legacy::MapCraft::MapCacheRequest("api/MapCache/Save", mapData, mapName));
}
auto DAL::Common::MapCacheAPI::Load(int64_t mapId) -> Reply<Marrow::Legacy::MapCraft::MapCacheResponse> {
    return BaseServerApi::ItemOperation<Marrow::Legacy::MapCraft::MapCacheResponse>(mapId, "api/MapCache/Load");
}
auto DAL::Common::MapCacheAPI::Clear(int64_t mapId) -> Reply<Response> {
    return Get<Response>("api/MapCache/Clear", Param::Token, {{"mapId", Number(mapId)}});
}
