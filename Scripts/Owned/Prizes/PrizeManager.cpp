/*
 * Gives rewards and finds titles and pictures for them through the ItemKind row of their type.
 * GetReward first gives, then logs, and tells Deeds last, so that whoever hears of the reward
 * finds it already handed over. Without a network a reward other than money is dropped before any
 * of this.
 */
#include "PrizeManager.h"

#include <charconv>

#include "Currency.h"
#include "Deeds.h"
#include "Engine/Data/Localization.h"
#include "Engine/Text/Text.h"
#include "Events.h"
#include "ItemKind.h"
#include "PrizeType.h"
#include "Reachability.h"

using enum PrizeType;

void PrizeManager::GetReward(PrizeType type, const std::string& itemId, int count, CurrencyLogCategory log) {
    const bool isMoney = type == GOLD || type == GEM || type == KEY || type == BUILD_MODULE || type == ROYALE_TAG;
    if (!isMoney && !Reachability::IsThere()) return;  // money waits until there is a network
    if (const ItemKind& kind = ItemKind::Of(type); kind.give) kind.give(itemId, count);
    if (type == GUN) LogCurrency::Write(count, log, *Currency::Free);
    const bool isLogged = (type == GOLD || type == GEM || type == KEY) && log != CurrencyLogCategory::PRIZE_MANAGER;
    if (isLogged) LogCurrency::Write(count, log, *Currency::Get(type));
    if (!isMoney) Events::OnResetShopCharacter();
    Deeds::Tell(Deeds::Given{type, itemId, count, log});
}

std::string PrizeManager::GetLocalizedTitle(PrizeType type, const std::string& addCount, const std::string& itemId) {
    const std::string title = ItemKind::Fill(ItemKind::Of(type).title, itemId);
    int count = 0;
    // Text that isn't a number leaves count at 0 and is shown as it stands, while "1500" is
    // grouped. An empty one leaves a leading space, which Prize::GetLocalizedTitle trims.
    std::from_chars(addCount.data(), addCount.data() + addCount.size(), count);
    return (count ? Text::Grouped(count) : addCount) + " " + (title.empty() ? "" : Localization::Text(title, count));
}

Texture PrizeManager::GetTexture(PrizeType type, const std::string& itemId, const std::string& forceAnotherTexture) {
    if (!forceAnotherTexture.empty()) return Texture::Load(forceAnotherTexture);
    // A shard has no pictures of its own: one for a gun takes the row of guns and shows
    // "weaponicons/{0}".
    const ItemKind& kind = ItemKind::Of(type).looksLikeItsItem ? ItemKind::OfItem(itemId) : ItemKind::Of(type);
    for (const char* const picture : kind.pictures)
        if (const Texture texture = Texture::Load(ItemKind::Fill(picture, itemId))) return texture;
    return {};
}

bool PrizeManager::CheckWeHaveThis(PrizeType type, const std::string& itemId) {
    const ItemKind& kind = ItemKind::Of(type);
    // A pack that holds nothing of use to the player counts as something he already has.
    return (kind.isOwned && kind.isOwned(itemId)) || (kind.isOfUse && !kind.isOfUse(itemId));
}
PrizeType PrizeManager::GetItemType(const std::string& itemId) { return ItemKind::OfItem(itemId).type; }
