#pragma once
#include "Calls.h"
#include "Dal/Marrow/Legacy/Inventory.h"

namespace DAL::Legacy {
    class TryItemAPI {
    public:
        using TryItemInfo = Marrow::Legacy::TryItemInfo;
        static auto SetGroup(const std::vector<TryItemInfo>& items) { return SendListLater("api/Legacy/TryItems/Set/Group", items); }
        static auto GetAll() { return GetList<TryItemInfo>("api/Legacy/TryItems/Get/All"); }
    };

    class ItemSalesAPI {
    public:
        using ItemSaleInfo = Marrow::Legacy::ItemSales::ItemSaleInfo;
        static auto SetGroup(const std::vector<ItemSaleInfo>& items) { return SendListLater("api/Legacy/itenSales/Set/Group", items); }
        static auto GetAll() { return GetList<ItemSaleInfo>("api/Legacy/itenSales/Get/All"); }
    };

    class ChatItemsAPI {
    public:
        using ChatItemsInfo = Marrow::Legacy::ChatItems::ChatItemsInfo;
        static auto Set(const ChatItemsInfo& info) { return SendValueLater("api/Legacy/ChatItems/Set", info); }
        static auto Get() { return GetValue<ChatItemsInfo>("api/Legacy/ChatItems/Get"); }
    };
}
