#pragma once
#include <functional>

#include "Engine/Describe/Describe.h"
#include "Engine/Text/DateTime.h"

// What a counter is there for. There is one of each kind, but any number of simple actions.
enum class TimeCounterType {
    VipEnd,
    VipEndReminder,
    ModificationSlot1,
    ModificationSlot2,
    BattleChestReset = 7,
    SimpleAction = 9,
    KorBaff,
    OfferSale
};
DESCRIBE_ENUM(TimeCounterType,
    (VipEnd, VipEndReminder, ModificationSlot1, ModificationSlot2, BattleChestReset, SimpleAction, KorBaff, OfferSale))

// Something that is done once the server's clock has passed a date.
struct TimeCounter {
    TimeCounterType type;
    DateTime dateEnd;
    std::function<void()> actionEnd;
    bool actionInGarage = false;
};
