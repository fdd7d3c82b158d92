/*
 * Holds the table from which the rest of the prize code learns how to show, give, count, wear and
 * upgrade each kind of thing. Rows are written with designated initializers, and the helpers
 * Consumable, Kept and Equip fill in what related kinds share. Callers reach a row through
 * ItemKind::Of or ItemKind::OfItem and call its functions, where a null one means that the kind
 * can't do that. Several rows give by way of AddToPlayer, whose UpgradeItemNow in turn looks up
 * the row of the item to be upgraded.
 */
#include <algorithm>
#include <functional>

#include "AddToPlayer.h"
#include "ArmorController.h"
#include "BattleRoyaleEquipData.h"
#include "BlueprintPack.h"
#include "CarriedConsumables.h"
#include "Engine/Data/GameData.h"
#include "GunSetManager.h"
#include "ItemKind.h"
#include "OfferPackPanel.h"
#include "PrizeType.h"
#include "ShardsData.h"
#include "UserArmors.h"
#include "UserCraftItems.h"
#include "UserEmotions.h"
#include "UserSkins.h"
#include "UserSkinsCustom.h"
#include "UserSuits.h"
#include "UserWeapons.h"
#include "WeaponData.h"

using enum PrizeType;
using Key = ItemKind::Key;

namespace {
    // For a gift that nothing can prevent: answers that it was given.
    std::function<bool(Key, int)> Always(std::function<void(Key, int)> give) {
        // The function is captured by copy, as the parameter is gone when the row is used. The
        // answer is true even if the gift did nothing, as AddWeapon does without a network; that
        // is why Prize::Give asks isOwned where a kind has it.
        return [give](Key item, int count) {
            give(item, count);
            return true;
        };
    }

    // Whoever fights with grenades and medkits has them on his buttons: one of each.
    ItemKind Consumable(ItemKind kind) {
        // These assignments come after the row's own values and replace them, so a row can't bring
        // its own pictures, number or way of giving. What isn't touched here, such as word, tables
        // and upgrade, stays as the row says.
        kind.pictures = {"weaponicons/{0}"};
        kind.number = &UserConsumables::NumberOf;
        kind.changes = UserConsumables::Server.set;
        // The count matters here, as these are used up. isOwned stays unset for the same reason,
        // so CheckWeHaveThis answers false for them however many there are.
        kind.give = Always([](Key item, int count) { UserConsumables::Add(item, count); });
        kind.amount = &UserConsumables::AmountOf;
        kind.level = &UserConsumables::LevelOf;
        // CarriedConsumables knows items by their numbers, so the name is translated first, here
        // and in wear.
        kind.isWorn = [](Key item) {
            return CarriedConsumables::Instance().IsEquipped(UserConsumables::NumberOf(item));
        };
        // There is no takeOff: one that is carried only gives way to another.
        kind.wear = [](Key item) { CarriedConsumables::Instance().Equip(UserConsumables::NumberOf(item)); };
        return kind;
    }

    // The slot follows from the item's "Type" in the game data, so it can be asked for an armor
    // that isn't worn.
    ArmorSlot SlotOfArmor(Key item) { return ArmorItem::GetSlot(GameData::Text(item, "Type")); }
    // Worn means that the current set holds this very key in the item's slot; another piece in the
    // same slot doesn't count.
    bool IsArmorWorn(Key item) { return ArmorController::Instance()->curSet().GetKeyInSlot(SlotOfArmor(item)) == item; }
    void WearArmor(Key item) {
        // A name that ArmorController doesn't know is passed over, and what is worn stays on.
        if (const ArmorItem* const piece = ArmorController::Find(item)) ArmorController::Instance()->EquipArmor(*piece);
    }

    // What the server keeps in a list: see OwnedItems.
    template <class Owned>
    ItemKind Kept(ItemKind kind) {
        // Unlike in Consumable, the row's own number and give win. Emotions take their number from
        // "id", and guns are given through AddToPlayer, which equips them as well. Skins set
        // neither and get both from UserSkins.
        if (!kind.number) kind.number = &Owned::NumberOf;
        kind.changes = Owned::Server.set;
        // The count is ignored, since such a thing is either owned or not.
        if (!kind.give) kind.give = Always([](Key item, int) { Owned::Add(item); });
        kind.isOwned = &Owned::Has;
        // Decided when compiling: for a list without LevelOf this block is dropped, and it needn't
        // have Upgrade. Its kind then has no upgrade, and UpgradeItemNow answers false. A list
        // that has LevelOf must offer Upgrade and a matching Add too.
        if constexpr (requires { Owned::LevelOf(""); }) {
            kind.level = &Owned::LevelOf;
            kind.upgrade = &Owned::Upgrade;
            // Goes straight to the list and past give, which for a gun or an armor would also put
            // it on.
            kind.keep = [](Key item) { Owned::Add(item); };
        }
        return kind;
    }
}

// What the player falls with.
static ItemKind Equip(ItemKind kind) {
    // Replaces whatever pictures the row has, as do the assignments below for their fields.
    kind.pictures = {"bricons/{0}"};
    kind.number = &BattleRoyaleEquipData::NumberOf;
    // BattleRoyaleEquipData adds, equips and compares by number, while Has takes the name. The
    // count is ignored, as one has such a thing once.
    kind.give = Always([](Key item, int) { BattleRoyaleEquipData::AddItem(BattleRoyaleEquipData::NumberOf(item)); });
    kind.isOwned = &BattleRoyaleEquipData::Has;
    kind.isWorn = [](Key item) { return BattleRoyaleEquipData::IsItemEquip(BattleRoyaleEquipData::NumberOf(item)); };
    kind.wear = [](Key item) { BattleRoyaleEquipData::Equip(BattleRoyaleEquipData::NumberOf(item)); };
    return kind;
}

// Built once, on the first call, and kept until the program ends, so the references that Of and
// OfItem return stay valid. Fields must stand in the order in which ItemKind declares them, or the
// row doesn't compile. Of finds a row by its type, so a second row of the same type would never be
// found by it. OfItem needs tables: CONSUMABLE has none and is found only by type. Gliders and
// trails share one table and are told apart by the slots "Fliers" and "Lines". A type without a
// row, such as BR_PRINT_ORANGE, gets the empty kind.
const std::vector<ItemKind>& ItemKind::All() {
    // clang-format off
    static const std::vector<ItemKind> all{
        Consumable({.type = GRENADE,
            .word = "kind.grenade",
            .tables = {{"Grenades"}},
            .upgrade = &UserConsumables::Upgrade}),
        Consumable({.type = HEALTH, .word = "kind.medkit", .tables = {{"Health"}}}),
        Consumable({.type = CONSUMABLE}),
        Kept<UserWeapons>({.type = GUN,
            .word = "kind.weapon",
            .pictures = {"weaponicons/{0}"},
            .tables = {{"PlayerGuns"}, {"BR_Guns"}},
            .give = Always([](Key item, int) { AddToPlayer::AddWeapon(item); }),
            .isWorn = [](Key item) { return std::ranges::count(WeaponData::Instance().currentWeapons, item) > 0; },
            .wear = &WeaponData::Choose,
            .comesOfShards = true}),
        Kept<UserArmors>({.type = ARMOR,
            .title = "{1}Title",
            .word = "kind.armor",
            .description = "Set_{SetName}Description",
            .pictures = {"armoricons/{1}"},
            .tables = {{"Armor"}, {"BR_Armor"}},
            .give = Always([](Key item, int) { AddToPlayer::AddArmor(item); }),
            .isWorn = &IsArmorWorn,
            .wear = &WearArmor,
            .takeOff = [](Key item) { ArmorController::Instance()->UnEquipArmor(SlotOfArmor(item)); },
            .comesOfShards = true}),
        Kept<UserSkins>({.type = SKIN,
            .word = "kind.skin",
            .pictures = {"Skins/{0}"},
            .tables = {{"Skins"}},
            .isWorn = [](Key item) { return UserSkins::IsWorn(item); },
            .wear = &UserSkins::Equip}),
        Kept<UserSkinsCustom>({.type = CUSTOM_SKIN,
            .word = "0483",
            .use = "0790",
            .pictures = {"PrizeTexture/skin"},
            .tables = {{"CustomSkins"}},
            .give = Always([](Key item, int) { UserSkinsCustom::AddBlankSkin(item); }),
            .isWorn = &UserSkinsCustom::IsWorn,
            .wear = &UserSkinsCustom::Equip,
            .comesBlank = true}),
        Kept<UserEmotions>({.type = EMOTION,
            .word = "kind.emote",
            .pictures = {"EmotionIcons/{0}"},
            .tables = {{"Emotions"}},
            .number = [](Key item) { return GameData::Whole(item, "id"); },
            .give = Always([](Key item, int) { AddToPlayer::AddEmotion(item); })}),
        Kept<UserSuits>({.type = SUIT,
            .word = "kind.suit",
            .pictures = {"SuitIcons/{Name}"},
            .tables = {{"Suits"}},
            .give = Always([](Key item, int) { UserSuits::Instance().AddSuit(item); }),
            .isWorn = [](Key item) { return UserSuits::Instance().CurrentSuit == UserSuits::NumberOf(item); },
            .wear = [](Key item) { UserSuits::Instance().EquipSuit(UserSuits::NumberOf(item)); },
            .takeOff = [](Key) { UserSuits::Instance().EquipSuit(UserSuits::DEFAULT_SUIT); },
            .comesOfShards = true}),
        {.type = BR_GUN_SET,
            .title = "{0}GunSetTitle",
            .word = "kind.weaponSet",
            .description = "{0}GunSetDescription",
            .use = "looks.{Slot}.worn",
            .pictures = {"BattleRoyale/GunSets/{Set}/ShopIcon"},
            .tables = {{"BR_GunSets"}},
            .number = [](Key item) { return GameData::Whole(item, "ID"); },
            .give = Always([](Key item, int) { GunSetManager::AddGunSet(GameData::Whole(item, "ID")); }),
            .isOwned = [](Key item) { return GunSetManager::IsPurchased(GameData::Whole(item, "ID")); },
            .isWorn = [](Key item) { return GunSetManager::IsEquipped(GameData::Whole(item, "ID")); },
            .wear = [](Key item) { GunSetManager::EquipGunSet(GameData::Whole(item, "ID")); },
            .takeOff = [](Key item) { GunSetManager::TakeOff(GameData::Whole(item, "ID")); }},
        Equip({.type = FLY_PARASHUTE, .word = "kind.glider", .tables = {{"BR_TrailsMechanisms", "Fliers"}}}),
        Equip({.type = FLY_TRAIL, .word = "kind.trail", .tables = {{"BR_TrailsMechanisms", "Lines"}}}),

        {.type = BUILD_ELEMENT,
            .title = "{0}",
            .word = "kind.block",
            .pictures = {"buildelicons/{0}"},
            .tables = {{"BuildElements"}},
            .number = &UserCraftItems::NumberOf,
            .changes = UserCraftItems::Server.set,
            .give = &UserCraftItems::ChangeAmount,
            .amount = &UserCraftItems::AmountOf},

        {.type = GOLD, .title = "0516", .pictures = {"1_512"},
            .give = [](Key, int count) { return AddToPlayer::AddCoins(count); }},
        {.type = GEM, .title = "0517", .pictures = {"2_1"},
            .give = [](Key, int count) { return AddToPlayer::AddEnergy(count); }},
        {.type = KEY, .title = "0667", .pictures = {"PrizeTexture/key_1"},
            .give = Always([](Key, int count) { AddToPlayer::AddKeys(count); })},
        {.type = BUILD_MODULE, .title = "1288", .pictures = {"PrizeTexture/build_module_1"},
            .give = [](Key, int count) { return AddToPlayer::AddBuildModules(count); }},
        {.type = ROYALE_TAG, .title = "1366", .pictures = {"PrizeTexture/RoyaleTags_3"},
            .give = [](Key, int count) { return AddToPlayer::AddRoyaleTags(count); }},
        {.type = UPGRADE_POINTS, .title = "ui.rewardwindow.upgradepoints",
            .give = [](Key, int count) { return AddToPlayer::AddUpgradePoints(count); }},
        {.type = SHARD, .title = "1358", .looksLikeItsItem = true,
            .give = Always([](Key item, int count) { ShardsData::AddAmount(item, count); })},
        {.type = BR_PRINT_PACK,
            .pictures = {"{CurrencyLogKey}_b"},
            .tables = {{"BR_PrintPacks"}},
            // The player sees what comes out.
            .give = Always([](Key item, int) { OfferPackPanel::ShowOpened(BlueprintPack(item).Open().Prizes()); }),
            .isOfUse = [](Key item) { return BlueprintPack(item).IsOfUse(); }},
        {.type = UPGRADE, .title = "0392", .looksLikeItsItem = true,
            .give = [](Key item, int) { return AddToPlayer::UpgradeItemNow(item); }},

        // Only shown so far
        {.type = OFFER_GUN, .pictures = {"weaponicons/{0}"}},
        {.type = OFFER_ARMOR, .title = "{1}Title", .pictures = {"armoricons/{1}"}},
        {.type = VIP_POINT, .title = "1142", .pictures = {"PrizeTexture/vip_point"}},
        {.type = VIP_TIME, .title = "ui.rewardwindow.viphours"},
        {.type = BR_PRINT, .looksLikeItsItem = true},
    };
    // clang-format on
    return all;
}
