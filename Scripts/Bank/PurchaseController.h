#pragma once
#include "Dal/Marrow/Common/Purchases.h"
#include "Engine/Routines/Routine.h"
#include "Engine/Services/Store.h"
#include "Engine/Time/RunState.h"

struct IAP_ItemData;

// Sells what stands in the PurchaseCatalog. What costs money is paid at the store, checked by the server, and then brought by StoreDelivery.
class PurchaseController {
public:
    static void Init();  // opens the store

    // One at a time. However it ends, that is told; whoever is refused is also told why.
    static void Purchase(const std::string& itemId);
    static inline HandlerList<const std::string&, bool> onPurchaseResult;

    // What the player has bought with real money.
    static inline std::vector<Marrow::Common::Purchases::PurchaseInfo> Purchases;
    static Routine LoadPurchases();
    // The date of the last one; long ago when there is none.
    static DateTime LastDonate();
    static int DaysWithoutDonate();

private:
    friend class StoreDelivery;
    static inline std::string _inStore;  // what he is buying for money
    BEGINS_ANEW(Purchases, _inStore)

    static void Ask(const Store::Product& product, const Store::Answer& answer);
    static void OnRefused(const std::string& itemId, Store::Refusal why);
    static void End(const std::string& itemId, bool succeeded);
    static void Present(const IAP_ItemData& item);
};
