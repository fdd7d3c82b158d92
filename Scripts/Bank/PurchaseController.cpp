/*
 * Loads the player's purchases and tells from them how long ago the last one was.
 */
#include "PurchaseController.h"

#include "Dal/DAL/Api/PurchaseAPI.h"
#include "GetServerDateTime.h"
#include "UserData.h"

Routine PurchaseController::LoadPurchases() {
    const auto reply = DAL::Common::PurchaseAPI::GetAll();
    co_await reply->WaitUntilComplete();
    // After a failed reply the list stays as it was.
    if (reply->Succeeded() && reply->Result()->Items) Purchases = *reply->Result()->Items;
}

// The last entry is taken for the latest, which holds only while the list is ordered by date.
DateTime PurchaseController::LastDonate() { return Purchases.empty() ? Content::minDate : Purchases.back().Date; }
int PurchaseController::DaysWithoutDonate() { return (GetServerDateTime::dtm - LastDonate()).Days(); }
