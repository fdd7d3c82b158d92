/*
 * Writes and reads the weapons as lists through the All routes, and what is in use as a single
 * value through InUse.
 */
#include "WeaponsAPI.h"

#include "Calls.h"

using namespace DAL::Legacy;

auto WeaponsAPI::SetGroup(const std::vector<UserWeapon>& items) -> Reply<Response> {
    return SendListLater(All.set, items);
}
auto WeaponsAPI::GetAll() -> Reply<ListItemResponse<UserWeapon>> { return GetList<UserWeapon>(All.get); }
auto WeaponsAPI::GetUsed() -> Reply<AloneValueResponse<Used>> { return GetValue<Used>(InUse.get); }
auto WeaponsAPI::SetUsed(const Used& used) -> Reply<Response> { return SendValueLater(InUse.set, used); }
