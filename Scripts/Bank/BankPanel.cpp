/*
 * Decides which shelves the bank shows and in what order, and fills a shelf when it is first
 * chosen. OnCreated reads the order from the configuration, hides the tabs that it doesn't name
 * and ties the others to SelectTab. That shows the packs of one shelf, calling Fill if there are
 * none yet. OpenFor turns a currency into the goods to open the bank with.
 */
#include "BankPanel.h"

#include <algorithm>

#include "BankItem.h"
#include "BattleRoyaleBankItem.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "PropManager.h"

BankPanel::Goods BankPanel::GetBankElement(CurrencyType currencyType) {
    if (currencyType == CurrencyType::COINS) return Goods::Coins;
    return currencyType == CurrencyType::ENERGY ? Goods::Gems : Goods::None;
}
void BankPanel::OpenFor(CurrencyType currencyType) {
    // A currency without a shelf gives None, and then no menu opens.
    if (const Goods goods = GetBankElement(currencyType); goods != Goods::None) MenuEvents::OpenMenuEvent(MenuType::Bank, {goods});
}

void BankPanel::OnCreated() {
    std::vector<Goods> order;
    if (std::string mistake; !Json::Read(PropManager::GetConfigurationStringByPlatform("BankGoods_v2_"), order, &mistake))
        Log::Error("The shelves of the bank can't be read: " + mistake);
    // A shelf that the order doesn't name gets order.size(), which both hides its tab and sorts it
    // behind the named ones.
    const auto placeOf = [&](const Shelf& shelf) { return std::ranges::find(order, shelf.goods) - order.begin(); };
    for (const Shelf& shelf : _shelves) {
        shelf.tab->Object()->SetActive(placeOf(shelf) < long(order.size()));
        if (!shelf.tab->Object()->OwnActive()) continue;
        shelf.tab->onClick.Add({this, [this, goods = shelf.goods] { SelectTab(goods); }});
    }
    // The click handlers hold the goods and not a pointer to a shelf, so moving the shelves here
    // doesn't mix them up.
    std::ranges::stable_sort(_shelves, {}, placeOf);
    for (size_t i = 0; i < _shelves.size(); i++) _shelves[i].tab->Object()->SetSiblingIndex(int(i));
}

void BankPanel::Fill(const Shelf& shelf) {
    const auto put = [&] { return Copy(shelf.pack, shelf.packs); };
    if (shelf.goods == Goods::Blueprints)
        for (const std::string& pack : GameData::Items("BR_PrintPacks")) put()->Get<BattleRoyaleBankItem>()->Initialize(pack);

    const PrizeType sold = shelf.goods == Goods::Coins ? PrizeType::GOLD : shelf.goods == Goods::Gems ? PrizeType::GEM : PrizeType::NONE;
    std::vector<IAP_ItemData> items = PurchaseCatalog::Items();
    std::erase_if(items, [&](const IAP_ItemData& item) { return item.reward.type != sold; });
    // 500 for a price of 100 are worth 5 and 1200 for 200 are worth 6, so the second is best. The
    // max keeps a price of 0 from being divided by.
    const auto worth = [](const IAP_ItemData& item) { return float(item.reward.count) / float(std::max(1, item.price.Value)); };
    const auto best = std::ranges::max_element(items, {}, worth);
    for (auto item = items.begin(); item != items.end(); ++item) put()->Get<BankItem>()->Initialize(*item, int(item - items.begin()), item == best);
}

// One that isn't there is the first one.
void BankPanel::SelectTab(Goods goods) {
    auto chosen = std::ranges::find_if(_shelves, [&](const Shelf& shelf) { return shelf.goods == goods && shelf.tab->Object()->OwnActive(); });
    if (chosen == _shelves.end()) chosen = _shelves.begin();
    for (const Shelf& shelf : _shelves) {
        shelf.tab->SetChosen(&shelf == &*chosen);
        shelf.packs->SetActive(&shelf == &*chosen);
    }
    // Having children marks a shelf as filled, so coming back to it doesn't copy its packs again.
    if (!chosen->packs->ChildCount()) Fill(*chosen);
    _hint->SetText(Localization::Text(chosen->hint, PropManager::GetConfigInt("DaysAfterDonateToShowAds")));
}
