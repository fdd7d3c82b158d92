/*
 * Plain records of owned, worn, upgraded, tried and discounted items. Most derive from
 * Common::Item, which gives them the item's 16-bit number, and add a level, an amount or an end
 * time. The records of what is in use have one optional number for each slot instead.
 */
#pragma once
#include <optional>

#include "Catalogs/DbCatalog.h"
#include "Engine/Text/DateTime.h"
#include "Item.h"

// What the player owns, as the backend keeps it: small records by the number of the item.

namespace Marrow::Legacy::Weapons {
    struct UserWeapon : Common::Item {
        uint8_t Level = 0;  // upgrades

        DESCRIBE(UserWeapon, (Item), (Level))
    };
    // A slot without a value is not the same as 0: the Weapons catalog starts at Weapon_0, so 0 is
    // a real weapon. Test has_value(), not the number.
    struct UserWeaponUsed {
        std::optional<int16_t> PistolId, KnifeId, AutomaticId, RifleId, HeavyId, GrenadeId;

        DESCRIBE(UserWeaponUsed, (), (PistolId, KnifeId, AutomaticId, RifleId, HeavyId, GrenadeId))
    };
    struct UserConsumableUsed {
        std::optional<int16_t> MedkitId, GrenadeId;

        DESCRIBE(UserConsumableUsed, (), (MedkitId, GrenadeId))
    };
}

namespace Marrow::Legacy::Armors {
    struct UserArmor : Common::Item {
        uint8_t Level = 0;

        DESCRIBE(UserArmor, (Item), (Level))
    };
    // As with weapons, an empty optional marks the slot without a number; the fields follow the
    // order of ArmorSlot.
    struct UserArmorUsed {
        std::optional<int16_t> ArmsId, HeadId, BodyId, LegsId;

        DESCRIBE(UserArmorUsed, (), (ArmsId, HeadId, BodyId, LegsId))
    };
}

namespace Marrow::Legacy::Consumables {
    struct UserConsumable : Common::Item {
        // May be absent while the inherited Id is there, so check it before reading the name.
        std::optional<Catalogs::DbCatalog> consumable;
        uint8_t Level = 0;
        int32_t Amount = 0;

        DESCRIBE(UserConsumable, (Item), (consumable, Level, Amount))
    };
}

namespace Marrow::Legacy::Upgrades {
    struct UpgradeInfo : Common::Item {
        // A bare number rather than an enum: comparing it with an enumerator needs a cast.
        uint8_t ItemType = 0;
        DateTime End;
        uint8_t Level = 0;
        // A flag of its own: nothing here sets it when End has passed.
        bool Done = false;

        DESCRIBE(UpgradeInfo, (Item), (ItemType, End, Level, Done))
    };
}

namespace Marrow::Legacy {
    struct TryItemInfo : Common::Item {
        uint8_t Type = 0;
        DateTime End;

        DESCRIBE(TryItemInfo, (Item), (Type, End))
    };
    // Describes no fields and isn't an Item, so it has no Id either.
    struct UserUltimateResponse {
        DESCRIBE(UserUltimateResponse, (), ())
    };
}

namespace Marrow::Legacy::ItemSales {
    struct ItemSaleInfo : Common::Item {
        uint8_t Discount = 0, ItemType = 0;
        bool IsEquipped = false;
        DateTime End;

        DESCRIBE(ItemSaleInfo, (Item), (Discount, ItemType, IsEquipped, End))
    };
}

namespace Marrow::Legacy::Shards {
    struct ShardInfo : Common::Item {
        uint8_t Type = 0;
        int32_t Amount = 0;

        ShardInfo() = default;
        // The order is type, id, amount: ShardInfo(2, 15, 30) is 30 of number 15, type 2. All
        // three are integers, so swapped arguments may compile unnoticed. Id belongs to the base
        // and is set through Item{newId}.
        ShardInfo(uint8_t newType, int16_t newId, int32_t newAmount) : Item{newId}, Type(newType), Amount(newAmount) {}
        DESCRIBE(ShardInfo, (Item), (Type, Amount))
    };
}

namespace Marrow::Legacy::ChatItems {
    struct ChatItemsInfo {
        // One byte each, so numbers above 255 don't fit, unlike the 16-bit Item::Id.
        std::vector<uint8_t> Items;
        uint8_t TextId = 0;

        DESCRIBE(ChatItemsInfo, (), (Items, TextId))
    };
}
