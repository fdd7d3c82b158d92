/*
 * Answers what a prize is called, looks like and whether it can be given, mostly from the ItemKind
 * row of its type. There are two ways to hand it over: Give calls the row directly and answers
 * whether the player has it, while ApplyReward goes through PrizeManager, which also logs and
 * announces it but answers nothing.
 */
#include "Prize.h"

#include <algorithm>

#include "Currency.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Log/Log.h"
#include "Engine/Text/Text.h"
#include "ItemKind.h"
#include "PrizeManager.h"

std::string Prize::GetLocalizedTitle() const { return Text::Trim(PrizeManager::GetLocalizedTitle(type, "", prizeId)); }
std::string Prize::GetName() const {
    const std::string title = ItemKind::Of(type).title;
    // A title with a placeholder changes when filled and is a name; "0516" of coins stays the same
    // and is a word that goes with the count.
    const bool isNamed = ItemKind::Fill(title.c_str(), prizeId) != title;
    if (!isNamed) return PrizeManager::GetLocalizedTitle(type, std::to_string(count), prizeId);
    return GetLocalizedTitle() + (count > 1 ? "\u00a0×" + std::to_string(count) : "");
}
std::string Prize::GetKind() const {
    const char* const word = ItemKind::Of(type).word;
    return *word ? Localization::Text(word) : "";
}
Texture Prize::GetTexture() const { return PrizeManager::GetTexture(type, prizeId, forcedTexture); }
bool Prize::WeHaveThis() const { return PrizeManager::CheckWeHaveThis(type, prizeId); }
bool Prize::CanBeGiven() const {
    const ItemKind& kind = ItemKind::Of(type);
    const auto holdsIt = [&](const ItemKind::Table& table) {
        return std::ranges::count(GameData::Items(table.name), prizeId) > 0;
    };
    // Kinds without tables, such as money, have no item to look for.
    return count > 0 && kind.give && (kind.tables.empty() || std::ranges::any_of(kind.tables, holdsIt));
}
bool Prize::Give() const {
    if (Currency::Get(type, prizeId)->Room() < count) return false;  // what is paid for comes whole
    const ItemKind& kind = ItemKind::Of(type);
    bool isGiven = bool(kind.give);  // what failed after it was given counts
    Guard("giving " + prizeId, [&] { isGiven = kind.give && kind.give(prizeId, count); });
    // Ownership outweighs the answer of give, which is true for many kinds even when nothing was
    // added.
    return kind.isOwned ? kind.isOwned(prizeId) : isGiven;
}
void Prize::ApplyReward(CurrencyLogCategory log) const { PrizeManager::GetReward(type, prizeId, count, log); }

int Prize::GetCatalogID() const { return ItemKind::Of(type).NumberOf(prizeId); }
