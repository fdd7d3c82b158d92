/*
 * Writes upgrades alone or as a group and reads them all; the points, a plain number, are written
 * and read apart.
 */
#include "UpgradesAPI.h"

#include "Calls.h"

using namespace DAL::Legacy;

auto UpgradesAPI::SetGroup(const std::vector<UpgradeInfo>& items) -> Reply<Response> {
    return SendListLater("api/Legacy/Upgrades/Set/Group", items);
}
auto UpgradesAPI::SetAlone(const UpgradeInfo& info) -> Reply<Response> {
    return SendValue("api/Legacy/Upgrades/Set/Alone", info);
}
auto UpgradesAPI::GetAll() -> Reply<ListItemResponse<UpgradeInfo>> {
    return GetList<UpgradeInfo>("api/Legacy/Upgrades/Get/All");
}
auto UpgradesAPI::SetPoints(int amount) -> Reply<Response> {
    // In MakeTask UserId adds both the token and the userId to the form, so Token isn't named.
    return SendFieldsLater(Points.set, {{"amount", Number(amount)}}, Param::UserId);
}
auto UpgradesAPI::GetPoints() -> Reply<AloneValueResponse<int32_t>> { return GetValue<int32_t>(Points.get); }
