/*
 * Reports a purchase to the backend, and asks for the list of those it knows.
 */
#include "PurchaseAPI.h"

#include "Calls.h"

using namespace DAL::Common;

auto PurchaseAPI::Buy(const std::string& purchaseToken, const std::string& orderId, const std::string& purchaseName,
    Marrow::Enums::PurchaseType purType, bool isSubscription) -> Reply<Marrow::Common::Purchases::PurchaseResponse> {
    Marrow::Common::Purchases::PurchaseRequest request("api/Purchases/Buy");
    // This is the token of the purchase. The one that proves the player is another, which MakeTask
    // takes from Settings::Token.
    request.Token = purchaseToken;
    request.PurName = purchaseName;
    request.OrderId = orderId;
    request.Type = purType;
    request.IsSubscription = isSubscription;
    // The caller needs what the backend says of the purchase. A request with IsPostpone set would
    // be answered with a bare NotError instead.
    return Send<Marrow::Common::Purchases::PurchaseResponse>(request);
}
auto PurchaseAPI::GetAll() -> Reply<ListItemResponse<Marrow::Common::Purchases::PurchaseInfo>> {
    return GetList<Marrow::Common::Purchases::PurchaseInfo>("api/Purchases/Get/All");
}
