/*
 * Answers questions about one prize by handing its type and prizeId on to PrizeManager. What it
 * works out itself is the number that the prize has in the catalogs or game data; ShardsData finds
 * its records by that number together with the type.
 */
#include "Prize.h"

#include "Dal/Marrow/Legacy/Catalogs/DbCatalog.h"
#include "PrizeManager.h"
#include "PropManager.h"
#include "Utils.h"

using Marrow::Legacy::Catalogs::DbCatalog;

std::string Prize::GetLocalizedTitle() const { return PrizeManager::GetLocalizedTitle(type, "", prizeId); }
Texture Prize::GetTexture() const { return PrizeManager::GetTexture(type, prizeId, forcedTexture); }
bool Prize::WeHaveThis() const { return PrizeManager::CheckWeHaveThis(type, prizeId); }
void Prize::ApplyReward(CurrencyLogCategory log) const { PrizeManager::GetReward(type, prizeId, count, log); }

// The source of the number depends on the type: a named catalog, the key itself or a field of the
// game data. -1 stands for a type without a number, or for a gun or armor that its catalog lacks,
// and ShardsData::SetAmount refuses negative numbers.
int Prize::GetCatalogID() const {
    const auto inCatalog = [this](const char* catalog) {
        const DbCatalog* entry = DbCatalog::GetByName(catalog, prizeId);
        return entry ? entry->Id : -1;
    };
    switch (type) {
        case PrizeType::GUN:
            return inCatalog("Weapons");
        case PrizeType::ARMOR:
            return inCatalog("Armors");
        case PrizeType::SKIN:
        case PrizeType::SUIT:
        case PrizeType::CUSTOM_SKIN:
            return Utils::GetIdFromUglyName(prizeId);
        case PrizeType::EMOTION:
            return PropManager::GameDataGetInt(prizeId, "id");
        case PrizeType::FLY_PARASHUTE:
        case PrizeType::FLY_TRAIL:
            return PropManager::GameDataGetInt(prizeId, "ItemID");
        case PrizeType::BR_GUN_SET:
            return PropManager::GameDataGetInt(prizeId, "ID");
        default:
            return -1;
    }
}
