#include "ConsumableAPI.h"

#include "Calls.h"

using namespace DAL::Legacy;

auto ConsumableAPI::SetGroup(const std::vector<UserConsumable>& items) -> Reply<Response> { return SendListLater("api/Legacy/Consumables/Set/Group", items); }
auto ConsumableAPI::GetAll() -> Reply<ListItemResponse<UserConsumable>> { return GetList<UserConsumable>("api/Legacy/Consumables/Get/All"); }
auto ConsumableAPI::GetUsed() -> Reply<AloneValueResponse<Used>> { return GetValue<Used>("api/Legacy/Consumables/Used/Get"); }
auto ConsumableAPI::SetUsed(const Used& used) -> Reply<Response> { return SendValue("api/Legacy/Consumables/Used/Set", used, Param::Data | Param::UserId); }
