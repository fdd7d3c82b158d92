/*
 * Declares the calls that report a purchase and list the known ones.
 */
#pragma once
#include "Dal/Marrow/Common/Purchases.h"
#include "Replies.h"

namespace DAL::Common {
    class PurchaseAPI {
    public:
        /* The first three arguments are all texts, so the compiler won't notice when two of them
           change places. */
        static Reply<Marrow::Common::Purchases::PurchaseResponse> Buy(const std::string& purchaseToken,
            const std::string& orderId, const std::string& purchaseName, Marrow::Enums::PurchaseType purType,
            bool isSubscription);
        static Reply<ListItemResponse<Marrow::Common::Purchases::PurchaseInfo>> GetAll();
    };
}
