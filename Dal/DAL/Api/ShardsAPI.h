#pragma once
#include "Calls.h"
#include "Dal/Marrow/Legacy/Inventory.h"

namespace DAL::Legacy {
    class ShardsAPI {
    public:
        using ShardInfo = Marrow::Legacy::Shards::ShardInfo;

        static constexpr Routes All{"api/Legacy/Shards/Get/All", "api/Legacy/Shards/Set/Group"};
        static auto SetGroup(const std::vector<ShardInfo>& items) { return SendListLater(All.set, items); }
        static auto GetAll() { return GetList<ShardInfo>(All.get); }
    };
}
