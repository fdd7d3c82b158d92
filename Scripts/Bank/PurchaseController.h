#pragma once
#include "Dal/Marrow/Common/Purchases.h"
#include "Engine/Routines/Routine.h"
#include "Engine/Time/RunState.h"

// What the player has bought with real money. Buying comes later.
class PurchaseController {
public:
    static inline std::vector<Marrow::Common::Purchases::PurchaseInfo> Purchases;
    BEGINS_ANEW(Purchases)
    static Routine LoadPurchases();

    // The date of the last one; long ago when there is none.
    static DateTime LastDonate();
    static int DaysWithoutDonate();
};
