#pragma once
#include "Calls.h"
#include "Dal/Marrow/Common/Purchases.h"

namespace DAL::Common {
    class PurchaseAPI {
    public:
        static auto Buy(
            const std::string& purchaseToken, const std::string& orderId, const std::string& purchaseName, Marrow::Enums::PurchaseType purType, bool isSubscription) {
            Marrow::Common::Purchases::PurchaseRequest request("api/Purchases/Buy");
            request.Token = purchaseToken;
            request.PurName = purchaseName;
            request.OrderId = orderId;
            request.Type = purType;
            request.IsSubscription = isSubscription;
            return Send<Marrow::Common::Purchases::PurchaseResponse>(request);
        }
        static auto GetAll() { return GetList<Marrow::Common::Purchases::PurchaseInfo>("api/Purchases/Get/All"); }
    };
}
