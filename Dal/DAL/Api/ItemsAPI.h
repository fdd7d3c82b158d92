/*
 * Declares three small classes with the same shape, a read and a change for one kind of record.
 * Two of them work on lists.
 */
#pragma once
#include "Dal/Marrow/Legacy/Inventory.h"
#include "Replies.h"

namespace DAL::Legacy {
    class TryItemAPI {
    public:
        using TryItemInfo = Marrow::Legacy::TryItemInfo;
        static Reply<Response> SetGroup(const std::vector<TryItemInfo>& items);
        static Reply<ListItemResponse<TryItemInfo>> GetAll();
    };

    class ItemSalesAPI {
    public:
        using ItemSaleInfo = Marrow::Legacy::ItemSales::ItemSaleInfo;
        static Reply<Response> SetGroup(const std::vector<ItemSaleInfo>& items);
        static Reply<ListItemResponse<ItemSaleInfo>> GetAll();
    };

    /* Unlike its neighbours it handles one record, so a caller who changes a part of it sends the
       rest along. */
    class ChatItemsAPI {
    public:
        using ChatItemsInfo = Marrow::Legacy::ChatItems::ChatItemsInfo;
        static Reply<Response> Set(const ChatItemsInfo& info);
        static Reply<AloneValueResponse<ChatItemsInfo>> Get();
    };
}
