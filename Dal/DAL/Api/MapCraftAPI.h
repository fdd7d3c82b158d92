/*
 * Declares the calls for two kinds of maps. MapCraftAPI reads and writes a player's modules,
 * blocks and map, and MapCacheAPI saves, loads and clears shared ones by number. The calls are
 * static and give back a Reply, so these classes keep nothing between them.
 */
#pragma once
#include "Dal/Marrow/Legacy/MapCraft.h"
#include "Replies.h"

namespace DAL::Legacy {
    // Maps that the player builds.
    class MapCraftAPI {
    public:
        using UserCraftBlock = Marrow::Legacy::MapCraft::UserCraftBlock;
        using MapInfo = Marrow::Legacy::MapCraft::MapInfo;

        // The get address comes first, as in Routes. Both are plain texts, so a swapped pair would
        // still compile.
        static constexpr Routes Modules{"api/Legacy/MapCraft/Modules/Get", "api/Legacy/MapCraft/Modules/Set"};
        static constexpr Routes Map{"api/Legacy/MapCraft/Map/Load", "api/Legacy/MapCraft/Map/Save"};
        static constexpr Routes Blocks{"api/Legacy/MapCraft/Blocks/Get/All", "api/Legacy/MapCraft/Blocks/Set/Group"};
        static Reply<AloneValueResponse<int32_t>> GetModules();
        static Reply<Response> SetModules(int amount);
        static Reply<Response> SaveMap(
            const std::string& mapName, bool active, const Marrow::Legacy::MapCraft::BuildedMapData& data);
        // Takes no id, unlike Vote, so the caller can't choose which map comes.
        static Reply<AloneValueResponse<MapInfo>> LoadMap();
        static Reply<Response> SetBlocks(const std::vector<UserCraftBlock>& items);
        static Reply<ListItemResponse<UserCraftBlock>> GetBlocksAll();
        static Reply<AloneValueResponse<UserCraftBlock>> GetBlock(int16_t blockId);
        static Reply<Response> Vote(int64_t mapId, uint8_t vote);
    };
}

namespace DAL::Common {
    // Maps that a battle shares for as long as it lasts.
    class MapCacheAPI {
    public:
        static Reply<AloneValueResponse<int64_t>> Save(const std::string& mapData, const std::string& mapName);
        // mapId has the type that Save answers with. Keep it in 64 bits on the way, since a plain
        // int may cut a large one.
        static Reply<Marrow::Legacy::MapCraft::MapCacheResponse> Load(int64_t mapId);
        static Reply<Response> Clear(int64_t mapId);
    };
}
