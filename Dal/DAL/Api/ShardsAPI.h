/*
 * Declares how shards are written as a group and read all at once.
 */
#pragma once
#include "Dal/Marrow/Legacy/Inventory.h"
#include "Replies.h"

namespace DAL::Legacy {
    class ShardsAPI {
    public:
        using ShardInfo = Marrow::Legacy::Shards::ShardInfo;

        /* The get address is for all shards, the set address for a group. */
        static constexpr Routes All{"api/Legacy/Shards/Get/All", "api/Legacy/Shards/Set/Group"};
        static Reply<Response> SetGroup(const std::vector<ShardInfo>& items);
        static Reply<ListItemResponse<ShardInfo>> GetAll();
    };
}
