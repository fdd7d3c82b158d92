#include "Prize.h"

#include "Engine/Log/Log.h"
#include "Engine/Text/Text.h"
#include "ItemKind.h"
#include "PrizeManager.h"

std::string Prize::GetLocalizedTitle() const { return Text::Trim(PrizeManager::GetLocalizedTitle(type, "", prizeId)); }
Texture Prize::GetTexture() const { return PrizeManager::GetTexture(type, prizeId, forcedTexture); }
bool Prize::WeHaveThis() const { return PrizeManager::CheckWeHaveThis(type, prizeId); }
bool Prize::Give() const {
    const ItemKind& kind = ItemKind::Of(type);
    bool isGiven = bool(kind.give);  // what failed after it was given counts
    Guard("giving " + prizeId, [&] { isGiven = kind.give && kind.give(prizeId, count); });
    return kind.isOwned ? kind.isOwned(prizeId) : isGiven;
}
void Prize::ApplyReward(CurrencyLogCategory log) const { PrizeManager::GetReward(type, prizeId, count, log); }

int Prize::GetCatalogID() const {
    const ItemKind& kind = ItemKind::Of(type);
    return kind.number ? kind.number(prizeId) : -1;
}
