/*
 * Writes a group of shards and reads them all, both as lists of ShardInfo.
 */
#include "ShardsAPI.h"

#include "Calls.h"

using namespace DAL::Legacy;

auto ShardsAPI::SetGroup(const std::vector<ShardInfo>& items) -> Reply<Response> {
    return SendListLater(All.set, items);
}
auto ShardsAPI::GetAll() -> Reply<ListItemResponse<ShardInfo>> { return GetList<ShardInfo>(All.get); }
