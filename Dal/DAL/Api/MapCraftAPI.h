#pragma once
#include "Calls.h"
#include "Dal/Marrow/Legacy/MapCraft.h"

namespace DAL::Legacy {
    // Maps that the player builds.
    class MapCraftAPI {
    public:
        using UserCraftBlock = Marrow::Legacy::MapCraft::UserCraftBlock;
        using MapInfo = Marrow::Legacy::MapCraft::MapInfo;

        static constexpr Routes Modules{"api/Legacy/MapCraft/Modules/Get", "api/Legacy/MapCraft/Modules/Set"};
        static auto GetModules() { return GetValue<int32_t>(Modules.get); }
        static auto SetModules(int amount) { return SendFieldsLater(Modules.set, {{"amount", Number(amount)}}); }
        static auto SaveMap(const std::string& mapName, bool active, const Marrow::Legacy::MapCraft::BuildedMapData& data) {
            MapInfo info;
            info.Name = mapName;
            info.IsActive = active;
            info.Data = Json::Write(data);
            return SendValue("api/Legacy/MapCraft/Map/Save", info);
        }
        static auto LoadMap() { return GetValue<MapInfo>("api/Legacy/MapCraft/Map/Load"); }
        static auto SetBlocks(const std::vector<UserCraftBlock>& items) { return SendListLater("api/Legacy/MapCraft/Blocks/Set/Group", items); }
        static auto GetBlocksAll() { return GetList<UserCraftBlock>("api/Legacy/MapCraft/Blocks/Get/All"); }
        static auto GetBlock(int16_t blockId) {
            return Get<AloneValueResponse<UserCraftBlock>>("api/Legacy/MapCraft/Block/Get/Alone", Param::Token, {{"itemId", Number(blockId)}});
        }
        static auto Vote(int64_t mapId, uint8_t vote) {
            return Get<Response>("api/Legacy/MapCraft/Vode", Param::Token, {{"mapId", Number(mapId)}, {"vote", Number(vote)}});
        }
    };
}

namespace DAL::Common {
    // Maps that a battle shares for as long as it lasts.
    class MapCacheAPI {
    public:
        static auto Save(const std::string& mapData, const std::string& mapName) {
            return Send<AloneValueResponse<int64_t>>(Marrow::Legacy::MapCraft::MapCacheRequest("api/MapCache/Save", mapData, mapName));
        }
        static auto Load(int64_t mapId) { return BaseServerApi::ItemOperation<Marrow::Legacy::MapCraft::MapCacheResponse>(mapId, "api/MapCache/Load"); }
        static auto Clear(int64_t mapId) { return Get<Response>("api/MapCache/Clear", Param::Token, {{"mapId", Number(mapId)}}); }
    };
}
