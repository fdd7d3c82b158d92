#pragma once
#include "Dal/Marrow/Common/Purchases.h"
#include "Engine/Routines/Routine.h"
#include "Engine/Services/Store.h"
#include "Engine/Time/RunState.h"

struct IAP_ItemData;

// Sells what stands in the PurchaseCatalog. What costs money is paid at
// the store, checked by the server, and then brought by StoreDelivery.
class PurchaseController {
public:
    static void Init();  // opens the store

    // One at a time. However it ends, that is told; whoever is refused is also told why. Who waits too long for what he
    // has paid may go on, and hears of it when it comes.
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
    static inline std::string _awaited;  // once that is paid: the number of the purchase
    BEGINS_ANEW(Purchases, _inStore, _awaited)

    static void Ask(const Store::Product& product, const Store::Answer& answer);
    static void OnRefused(const std::string& itemId, Store::Refusal why);
    static void Await(const Store::Purchase& purchase);
    static bool IsAwaited(const std::string& number) { return _awaited == number; }
    static void GoOn(const std::string& number);  // he waits no longer
    static void Tell(const std::string& itemId, bool succeeded);
    static void Present(const IAP_ItemData& item);
};
