/*
 * Reads a pack of blueprints from its table and turns it into actual items. Draw only chooses and
 * changes nothing for the player; Give hands over what was drawn. Buy puts the shop between the
 * two, while Open goes straight from one to the other.
 */
#include "BlueprintPack.h"

#include "AddToPlayer.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "ShopPurchaseManager.h"

std::string Blueprint::GetLocalizedTitle() const { return Localization::Text("1044", rank + 1); }

BlueprintPack::BlueprintPack(const std::string& packKey)
    : key(packKey),
      titleLocKey(GameData::Text(packKey, "LocKey")),
      price(Price::GetPrice(GameData::Whole(packKey, "Price"), Currency::Energy)) {
    constexpr int ranks = 5;
    // Ranks with a count of 0 are left out, and the rest stay in rising order. Counts of 3, 0, 1,
    // 0, 0 give {0, 3} and {2, 1}.
    for (int rank = 0; rank < ranks; rank++)
        if (const int count = GameData::Whole(packKey, "Rank" + std::to_string(rank))) prints.push_back({rank, count});
}

bool BlueprintPack::IsOfUse() const {
    const auto isOfUse = [](const Blueprint& print) {
        return BlueprintController::Instance().GetRewardBlueprint(print.rank);
    };
    return std::ranges::any_of(prints, isOfUse);
}

// The last entry has the best rank because the constructor adds them in rising order: a last rank
// of 2 gives grade 3.
int BlueprintPack::Grade() const { return prints.empty() ? 1 : prints.back().rank + 1; }

BlueprintPack::Contents BlueprintPack::Draw() const {
    Contents drawn;
    for (const Blueprint& print : prints)
        for (int i = 0; i < print.count; i++) {
            // What is drawn so far goes along, since the player doesn't own it yet and his own
            // items can't tell of it.
            auto* const item = BlueprintController::Instance().GetRewardBlueprint(print.rank, drawn.items);
            if (item) drawn.items.push_back(item);
            else drawn.compensation += BlueprintController::GetCompensation(print.rank);
        }
    return drawn;
}

std::vector<Prize> BlueprintPack::Contents::Prizes() const {
    std::vector<Prize> prizes;
    for (const BattleRoyale::Item* const item : items) prizes.push_back({item->type, item->name, "", 1});
    if (compensation > 0) prizes.push_back({PrizeType::GEM, "", "", compensation});
    return prizes;
}
void BlueprintPack::Give(const Contents& drawn) {
    if (drawn.compensation > 0) AddToPlayer::AddEnergy(drawn.compensation);
    BlueprintController::Instance().ApplyReward(drawn.items);
}

std::optional<BlueprintPack::Contents> BlueprintPack::Buy() const {
    const Contents drawn = Draw();
    const bool isSold = ShopPurchaseManager::Buy(price, CurrencyLogCategory::BR_PRINT_PACK, key, [&] {
        // Comes before Give, so that with room for 50 gems and a compensation of 80 nothing at all
        // is handed over.
        if (Currency::Energy->Room() < drawn.compensation) return false;
        Give(drawn);
        return true;
    });
    if (isSold && drawn.compensation > 0)
        LogCurrency::Write(drawn.compensation, CurrencyLogCategory::BR_PRINT_PACK, *Currency::Energy);
    return isSold ? std::optional(drawn) : std::nullopt;
}
BlueprintPack::Contents BlueprintPack::Open() const {
    const Contents drawn = Draw();
    Give(drawn);
    return drawn;
}
