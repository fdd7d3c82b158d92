#pragma once
#include <map>

#include "Engine/Routines/Routine.h"
#include "Engine/Services/Store.h"

struct Prize;

// Brings the player what he has paid for at the store. The store tells of it until it is confirmed, so each step may be
// cut off: the server gives the same answer to the same purchase, the goods leave a mark that is on the disk together
// with them, and it is confirmed only when the server has them.
class StoreDelivery {
public:
    static void BeginAnew();
    static bool IsUnderWay(const Prize& item);  // the player has paid money for it, and doesn't have it yet
    // What the store wants to see again as a proof; empty when the receipt can't be read.
    static std::string TokenOf(const std::string& receipt);

private:
    struct Delivery {
        std::string product;
        Routine routine;
    };
    static inline std::map<std::string, Delivery> _underWay;  // by the number of the purchase
    BEGINS_ANEW(_underWay)

    static void Begin(const Store::Purchase& purchase);
    static Routine Bring(Store::Purchase purchase);
};
