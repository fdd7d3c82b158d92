#pragma once
#include "Engine/Describe/Describe.h"

// What a player can be given. The numbers are stored and sent. A new kind needs no line here: its number stands with
// the record of what he has of it, as `UserHats::Type`, and all else in its row of ItemKinds.cpp.
enum class PrizeType : uint8_t {
    GUN,
    OFFER_GUN,
    ARMOR,
    GOLD,  // coins
    GEM,
    KEY,
    SKIN,
    EMOTION,
    BUILD_ELEMENT,
    SHARD,
    GRENADE,
    HEALTH,
    VIP_POINT,
    CONSUMABLE,
    UPGRADE,
    BR_PRINT_PACK,
    SUIT,
    NONE,
    OFFER_ARMOR,
    BUILD_MODULE,
    FLY_PARASHUTE,
    FLY_TRAIL,
    BR_GUN_SET,
    ROYALE_TAG,
    BR_PRINT,
    VIP_TIME,
    UPGRADE_POINTS,
    BR_PRINT_ORANGE,
    BR_PRINT_GREEN,
    BR_PRINT_BLUE,
    BR_PRINT_RED,
    BR_PRINT_PURPLE,
    CUSTOM_SKIN
};
const EnumMembers& MembersOf(PrizeType);  // their names in data, with those that only have a row
