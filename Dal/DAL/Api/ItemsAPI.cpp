/*
 * Reads and changes the items on trial, the items on sale and the chat items. Reads go out at
 * once, while changes are marked for the transfer worker.
 */
#include "ItemsAPI.h"

#include "Calls.h"

using namespace DAL::Legacy;

auto TryItemAPI::SetGroup(const std::vector<TryItemInfo>& items) -> Reply<Response> {
    // The whole vector goes in one request, not one for each item.
    return SendListLater("api/Legacy/TryItems/Set/Group", items);
}
auto TryItemAPI::GetAll() -> Reply<ListItemResponse<TryItemInfo>> {
    return GetList<TryItemInfo>("api/Legacy/TryItems/Get/All");
}

auto ItemSalesAPI::SetGroup(const std::vector<ItemSaleInfo>& items) -> Reply<Response> {
    return SendListLater("api/Legacy/itenSales/Set/Group", items);
}
auto ItemSalesAPI::GetAll() -> Reply<ListItemResponse<ItemSaleInfo>> {
    return GetList<ItemSaleInfo>("api/Legacy/itenSales/Get/All");
}

auto ChatItemsAPI::Set(const ChatItemsInfo& info) -> Reply<Response> {
    // A single record and not a list, so it is sent and read back as one value.
    return SendValueLater("api/Legacy/ChatItems/Set", info);
}
auto ChatItemsAPI::Get() -> Reply<AloneValueResponse<ChatItemsInfo>> {
    return GetValue<ChatItemsInfo>("api/Legacy/ChatItems/Get");
}
