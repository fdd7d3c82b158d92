/*
 * Reads consumables at once and leaves changes to the transfer worker, lists and single values
 * alike.
 */
#include "ConsumableAPI.h"

#include "Calls.h"

using namespace DAL::Legacy;

auto ConsumableAPI::SetGroup(const std::vector<UserConsumable>& items) -> Reply<Response> {
    return SendListLater(All.set, items);
}
auto ConsumableAPI::GetAll() -> Reply<ListItemResponse<UserConsumable>> { return GetList<UserConsumable>(All.get); }
auto ConsumableAPI::GetUsed() -> Reply<AloneValueResponse<Used>> { return GetValue<Used>(InUse.get); }
// Keeps the default parameters, data and token, where ArmorsAPI::SetUsed names the user id.
auto ConsumableAPI::SetUsed(const Used& used) -> Reply<Response> { return SendValueLater(InUse.set, used); }
