/*
 * Holds one table that says for a kind of prize how it is given, named, pictured and recognised as
 * owned, and answers the public calls from it. GetReward, GetLocalizedTitle, GetTexture and
 * CheckWeHaveThis look up the row by type and apply it to the item. What doesn't fit into a row,
 * such as logs or pictures found through the game data, is handled in those methods. GetItemType
 * goes the other way and finds the kind from an item's key.
 */
#include "PrizeManager.h"

#include <algorithm>
#include <map>

#include "AddToPlayer.h"
#include "AnalyticsManager.h"
#include "Currency.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Text/Text.h"
#include "Events.h"
#include "ObjectLoader.h"
#include "PropManager.h"
#include "Reachability.h"
#include "ShardsData.h"
#include "UserArmors.h"
#include "UserEmotions.h"
#include "UserSkins.h"
#include "UserSkinsCustom.h"
#include "UserSuits.h"
#include "UserWeapons.h"

using enum PrizeType;

namespace {
    using Key = const std::string&;

    // Royale armor shares titles and icons with the ordinary one: "BR_Vest" is looked up as
    // "Vest".
    std::string WithoutRoyale(Key key) { return Text::Replace(key, "BR_", ""); }

    // "{0}" in a title or picture is the item.
    struct Kind {
        // The defaults let a row name just what it has. Both functions can be called without a
        // check: unless a row sets them, giving does nothing and nothing counts as owned.
        void (*give)(Key item, int count) = [](Key, int) {};
        const char* title = "";
        const char* folder = "";   // of pictures that are named like their items
        const char* picture = "";  // in place of that, or where there is none
        bool (*isOwned)(Key item) = [](Key) { return false; };
    };

    void GiveConsumable(Key item, int count) { AddToPlayer::AddConsumable(PropManager::GameDataGetInt(item, "ItemID"), count); }

    const std::map<PrizeType, Kind>& Kinds() {
        // Built at the first call and kept, so the references that KindOf returns stay valid. Rows
        // without field names follow the order of Kind: give, title, folder, picture, isOwned.
        static const std::map<PrizeType, Kind> kinds{
            {GUN, {[](Key item, int) { AddToPlayer::AddWeapon(item); }, "{0}Title", "weaponicons", "",
                      [](Key item) { return UserWeapons::Instance().GetWeaponByName(item) != nullptr; }}},
            {OFFER_GUN, {.title = "0743", .folder = "weaponicons"}},
            {ARMOR, {[](Key item, int) { AddToPlayer::AddArmor(item); }, "{0}Title", "armoricons", "",
                        [](Key item) { return UserArmors::Instance().IsHaveArmor(PropManager::GameDataGetInt(item, "ItemID")); }}},
            {GOLD, {[](Key, int count) { AddToPlayer::AddCoins(count); }, "0516", "", "1_512"}},
            {GEM, {[](Key, int count) { AddToPlayer::AddEnergy(count); }, "0517", "", "2_1"}},
            {KEY, {[](Key, int count) { AddToPlayer::AddKeys(count); }, "0667", "", "PrizeTexture/key_1"}},
            {SKIN, {[](Key item, int) { UserSkins::AddSkin(item); }, "0523", "", "PrizeTexture/skin", &UserSkins::HasSkin}},
            {EMOTION, {[](Key item, int) { AddToPlayer::AddEmotion(item); }, "0742", "", "PrizeTexture/emotion", &UserEmotions::IsContains}},
            {BUILD_ELEMENT, {.title = "{0}", .folder = "buildelicons", .picture = "BuildElements/Preview/{0}"}},
            {SHARD, {[](Key item, int count) { ShardsData::AddAmount(item, count); }, "1358"}},
            {GRENADE, {&GiveConsumable, "{0}Title", "weaponicons"}},
            {HEALTH, {&GiveConsumable, "{0}Title", "weaponicons"}},
            {CONSUMABLE, {&GiveConsumable, "{0}Title", "weaponicons"}},
            {VIP_POINT, {.picture = "PrizeTexture/vip_point"}},
            {UPGRADE, {[](Key item, int) { AddToPlayer::UpgradeItemNow(item); }, "0392"}},
            {SUIT, {[](Key item, int) { UserSuits::Instance().AddSuit(item); }, "1360", "", "", [](Key item) { return UserSuits::Instance().IsHasSuit(item); }}},
            {OFFER_ARMOR, {.title = "1314", .folder = "armoricons"}},
            {BUILD_MODULE, {[](Key, int count) { AddToPlayer::AddBuildModules(count); }, "1288", "", "PrizeTexture/build_module_1"}},
            {FLY_PARASHUTE, {.title = "{0}Title", .folder = "bricons"}},
            {FLY_TRAIL, {.title = "{0}Title", .folder = "bricons"}},
            {BR_GUN_SET, {.title = "{0}GunSetTitle"}},
            {ROYALE_TAG, {[](Key, int count) { AddToPlayer::AddRoyaleTags(count); }, "1366", "", "PrizeTexture/RoyaleTags_3"}},
            {VIP_TIME, {.title = "ui.rewardwindow.viphours"}},
            {UPGRADE_POINTS, {[](Key, int count) { AddToPlayer::AddUpgradePoints(count); }, "ui.rewardwindow.upgradepoints"}},
            {CUSTOM_SKIN, {[](Key item, int) { UserSkinsCustom::AddBlankSkin(item); }, "0523", "", "PrizeTexture/skin", &UserSkinsCustom::HasSkin}},
        };
        return kinds;
    }
    const Kind& KindOf(PrizeType type) {
        // A type without a row, such as NONE or BR_PRINT, gets this empty one, so callers needn't
        // check for a missing kind.
        static const Kind none;
        const auto found = Kinds().find(type);
        return found == Kinds().end() ? none : found->second;
    }
}

void PrizeManager::GetReward(PrizeType type, const std::string& itemId, int count, CurrencyLogCategory log) {
    // Returns before anything is given, logged or announced, so no half of a reward is left
    // behind.
    if (!Reachability::IsThere()) return;
    KindOf(type).give(itemId, count);
    if (type == GUN) LogCurrency::Write(count, log, *Currency::Free);
    // PRIZE_MANAGER as the log category keeps coins, gems and keys out of the currency log; the
    // line for guns above makes no such exception.
    const bool isLogged = (type == GOLD || type == GEM || type == KEY) && log != CurrencyLogCategory::PRIZE_MANAGER;
    if (isLogged) LogCurrency::Write(count, log, *Currency::Get(type));
    AnalyticsManager::EventItemGet(itemId, log);
    const bool isMoney = type == GOLD || type == GEM || type == KEY || type == BUILD_MODULE || type == ROYALE_TAG;
    if (!isMoney) Events::OnResetShopCharacter();
}

std::string PrizeManager::GetLocalizedTitle(PrizeType type, const std::string& addCount, const std::string& itemId) {
    // Armor "BR_Vest" turns "{0}Title" into "VestTitle", while a gun keeps its full key. A title
    // without "{0}", such as "0516", is a text key already and passes unchanged.
    const std::string title = Text::Replace(KindOf(type).title, "{0}", type == ARMOR ? WithoutRoyale(itemId) : itemId);
    return addCount + " " + (title.empty() ? "" : Localization::Text(title));
}

Texture PrizeManager::GetTexture(PrizeType type, const std::string& itemId, const std::string& forceAnotherTexture) {
    if (!forceAnotherTexture.empty()) return Texture::Load(forceAnotherTexture);
    // Shards look like the item they belong to. GetItemType never returns SHARD or BR_PRINT, so
    // the method calls itself no more than once here.
    if (type == SHARD || type == BR_PRINT) return GetTexture(GetItemType(itemId), itemId);
    // An upgrade has the picture of what it improves, and the key tells which: with "Weapon"
    // anywhere in it a gun, otherwise armor.
    if (type == UPGRADE) return GetTexture(itemId.find("Weapon") != itemId.npos ? GUN : ARMOR, itemId);
    if (type == SUIT) return Texture::Load("SuitIcons/" + PropManager::GameDataGetString(itemId, "Name"));
    if (type == BR_GUN_SET) return Texture::Load("BattleRoyale/GunSets/" + PropManager::GameDataGetString(itemId, "Set") + "/ShopIcon");
    if (type == BR_PRINT_PACK) return Texture::Load(PropManager::GameDataGetString(itemId, "CurrencyLogKey") + "_b");

    const Kind& kind = KindOf(type);
    const std::string name = type == ARMOR || type == OFFER_ARMOR ? WithoutRoyale(itemId) : itemId;
    // The item's own icon comes first, and a failed load falls through to the picture. For a build
    // element that means the folder "buildelicons" and then "BuildElements/Preview/" with its key.
    if (*kind.folder)
        if (const Texture icon = ObjectLoader::Load<Texture>(kind.folder, name)) return icon;
    // The full key is put in here, not the shortened name. A kind without a picture gives an empty
    // Texture.
    return *kind.picture ? Texture::Load(Text::Replace(kind.picture, "{0}", itemId)) : Texture();
}

bool PrizeManager::CheckWeHaveThis(PrizeType type, const std::string& itemId) { return KindOf(type).isOwned(itemId); }

PrizeType PrizeManager::GetItemType(const std::string& itemId) {
    static const std::pair<const char*, PrizeType> schemas[] = {{"Grenades", GRENADE}, {"PlayerGuns", GUN}, {"BR_Guns", GUN}, {"Armor", ARMOR}, {"BR_Armor", ARMOR},
        {"Skins", SKIN}, {"CustomSkins", CUSTOM_SKIN}, {"Emotions", EMOTION}, {"Suits", SUIT}, {"BR_GunSets", BR_GUN_SET}};
    // The first schema that lists the key decides, so the order matters for a key that stands in
    // two of them.
    for (const auto& [schema, type] : schemas)
        if (std::ranges::count(GameData::Items(schema), itemId)) return type;
    // FLY_PARASHUTE and FLY_TRAIL items share one schema and differ by their slot. A key from any
    // other schema leaves the slot empty and ends as NONE.
    const std::string slot = GameData::SchemaOf(itemId) == "BR_TrailsMechanisms" ? GameData::Text(itemId, "Slot") : "";
    return slot == "Fliers" ? FLY_PARASHUTE : slot == "Lines" ? FLY_TRAIL : NONE;
}
