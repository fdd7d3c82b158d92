#pragma once
#include "Calls.h"
#include "Dal/Marrow/Legacy/Inventory.h"

namespace DAL::Legacy {
    class ShardsAPI {
    public:
        using ShardInfo = Marrow::Legacy::Shards::ShardInfo;

        static auto SetGroup(const std::vector<ShardInfo>& items) { return SendListLater("api/Legacy/Shards/Set/Group", items); }
        static auto GetAll() { return GetList<ShardInfo>("api/Legacy/Shards/Get/All"); }
    };
}
