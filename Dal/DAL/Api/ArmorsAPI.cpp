/*
 * Reads what armour a player has and wears at once, and leaves changes to the transfer worker.
 */
#include "ArmorsAPI.h"

#include "Calls.h"

using namespace DAL::Legacy;

auto ArmorsAPI::SetGroup(const std::vector<UserArmor>& items) -> Reply<Response> {
    return SendListLater(All.set, items);
}
auto ArmorsAPI::GetAll() -> Reply<ListItemResponse<UserArmor>> { return GetList<UserArmor>(All.get); }
auto ArmorsAPI::GetUsed() -> Reply<AloneValueResponse<Used>> { return GetValue<Used>(Worn.get); }
auto ArmorsAPI::SetUsed(const Used& used) -> Reply<Response> {
    // Names the user id in place of the default, which is the token.
    return SendValueLater(Worn.set, used, Param::Data | Param::UserId);
}
