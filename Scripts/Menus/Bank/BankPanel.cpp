/*
 * Shows the shelves of the bank and how much the player still lacks for what he wanted. Wishes
 * come in by OpenFor, which LeadToBank also uses when a purchase fails for want of money. They
 * reach ShowShelf, which notes them in _wanted for each shelf, and then SelectTab, which shows one
 * shelf, fills it if it is empty and ends in ShowMissing. A changed balance or a purchase calls
 * ShowMissing again.
 */
#include "BankPanel.h"

#include <algorithm>

#include "BankItem.h"
#include "BattleRoyaleBankItem.h"
#include "ConfigurationValues.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "Engine/Events/AlwaysHears.h"
#include "Engine/Text/Text.h"
#include "Events.h"
#include "MenuController.h"
#include "MenuType.h"
#include "Messages.h"
#include "ModeController.h"
#include "PrizeType.h"
#include "ShopNotifier.h"
#include "ShopPurchaseManager.h"

// The shelves with money, and what the packs there bring.
static constexpr struct {
    // Each row is read in several directions: from currency to shelf when a wish comes in, and
    // from shelf to currency or to kind of prize when it is shown and filled.
    BankPanel::Goods goods;
    CurrencyType currency;
    PrizeType sold;
} moneys[] = {
    {BankPanel::Goods::Coins, CurrencyType::COINS, PrizeType::GOLD},
    {BankPanel::Goods::Gems, CurrencyType::ENERGY, PrizeType::GEM},
    {BankPanel::Goods::BuildModules, CurrencyType::BUILD_MODULES, PrizeType::BUILD_MODULE},
};

BankPanel::Goods BankPanel::GetBankElement(CurrencyType currencyType) {
    for (const auto& [goods, currency, sold] : moneys)
        if (currency == currencyType) return goods;
    // The bank has no shelf for this currency, and OpenFor then returns false.
    return Goods::None;
}

static BankPanel* OpenedBank() {
    if (!MenuController::Instance) return nullptr;
    const std::vector<Ref<MenuBase>> menus = MenuController::Instance->GetOpenedMenus();
    // Only the last of the opened menus counts; if that is not a bank the cast gives null.
    return menus.empty() ? nullptr : dynamic_cast<BankPanel*>(menus.back().Get());
}
bool BankPanel::OpenFor(CurrencyType currencyType, int wanted) {
    const Goods goods = GetBankElement(currencyType);
    if (goods == Goods::None) return false;
    // What the player wanted may have been a pack of the bank itself.
    if (BankPanel* const bank = OpenedBank()) bank->ShowShelf(goods, wanted);
    else MenuEvents::OpenMenuEvent(MenuType::Bank, {goods, wanted});
    // Says that the bank has a shelf for this currency, not that anything was bought.
    return true;
}

// Who has too little is led there, where he reads how much is missing.
// In a battle, and of what the bank has none, he only reads it.
static void LeadToBank(const Price& wanted) {
    const CurrencyType type = wanted.Currency->Type();
    // The battle is asked about first, since OpenFor would already open the menu.
    if (!ModeController::IsInBattle && BankPanel::OpenFor(type, wanted.Value)) return;
    // With a price of 500 and a balance of 320 he reads 180.
    const std::string missing = Text::Grouped(wanted.Value - wanted.Currency->GetUserBalance());
    Messages::Show(Localization::Text(LogCurrency::GetNotEnoughCurrencyKey(type), missing), 3);
}
// It belongs to no panel, as the bank may well be shut when the money runs out.
static const AlwaysHears leads(&ShopPurchaseManager::onTooLittle, &LeadToBank);

void BankPanel::OnCreated() {
    std::vector<Goods> order;
    std::string mistake;
    const std::string goods = ConfigurationValues::GetConfigurationStringByPlatform("BankGoods_v2_");
    if (!Json::Read(goods, order, &mistake)) Log::Error("The shelves of the bank can't be read: " + mistake);
    // A shelf that the configuration doesn't name gets the size of the list as its place. With
    // Gems and Coins listed these are 0 and 1, and all others have 2: they are hidden and sorted
    // to the end.
    const auto placeOf = [&](const Shelf& shelf) { return std::ranges::find(order, shelf.goods) - order.begin(); };
    for (const Shelf& shelf : _shelves) {
        shelf.tab->Object()->SetActive(placeOf(shelf) < long(order.size()));
        if (!shelf.tab->Object()->OwnActive()) continue;
        // Takes the goods by value: the sorting below moves the shelves, so a reference to one
        // would then mean another.
        shelf.tab->onClick.Add({this, [this, goods = shelf.goods] { SelectTab(goods); }});
    }
    // From here on the first shelf is the first of the configured order, on which OnShow and
    // SelectTab fall back.
    std::ranges::stable_sort(_shelves, {}, placeOf);
    for (size_t i = 0; i < _shelves.size(); i++) _shelves[i].tab->Object()->SetSiblingIndex(int(i));
    Events::onCurrencyChange.Add({this, [this](const Price&) { ShowMissing(); }});
    Deeds::Hear<Deeds::Bought>({this, &BankPanel::ForgetWish});
}
// He has what he wanted it for, or something else in its place.
void BankPanel::ForgetWish(const Deeds::Bought& bought) {
    _wanted.erase(GetBankElement(bought.currency));
    ShowMissing();
}

// The shelves had other names before, by which links may still call them.
static constexpr std::pair<const char*, BankPanel::Goods> before[] = {
    {"CoinsShop", BankPanel::Goods::Coins},
    {"EnergyShop", BankPanel::Goods::Gems},
    {"VIPShop", BankPanel::Goods::Vip},
    {"PrintsShop", BankPanel::Goods::Blueprints},
};

void BankPanel::OnShow() {
    // The first parameter may be an old name or the goods themselves, so it is read as a text
    // first. Without it the first shelf opens.
    const auto old = std::ranges::find(before, Params().At<std::string>(0), [](const auto& one) { return one.first; });
    const Goods goods = old == std::end(before) ? Params().At(0, _shelves[0].goods) : old->second;
    if (goods == Goods::None) return Close();
    ShowShelf(goods, Params().At(1, 0));
}
void BankPanel::ShowShelf(Goods goods, int wanted) {
    // Zero means no new wish, and an earlier one for this shelf stays.
    if (wanted) _wanted[goods] = wanted;
    SelectTab(goods);
}

void BankPanel::Fill(const Shelf& shelf) {
    // The shelf keeps one pack as a pattern, and each item gets its own copy of it.
    const auto put = [&] { return Copy(shelf.pack, shelf.packs); };
    if (shelf.goods == Goods::Blueprints)
        for (const std::string& pack : GameData::Items("BR_PrintPacks"))
            put()->Get<BattleRoyaleBankItem>()->Initialize(pack);

    const auto money = std::ranges::find(moneys, shelf.goods, [](const auto& one) { return one.goods; });
    // A shelf that isn't in the table keeps only items whose reward has the type NONE.
    const PrizeType sold = money == std::end(moneys) ? PrizeType::NONE : money->sold;
    std::vector<IAP_ItemData> items = PurchaseCatalog::Items();
    std::erase_if(items, [&](const IAP_ItemData& item) { return item.reward.type != sold; });
    const auto worth = [](const IAP_ItemData& item) {
        // What one unit of the price brings: 1200 for 10 is 120 and beats 500 for 5, which is 100.
        // A price of 0 counts as 1, so nothing is divided by zero.
        return float(item.reward.count) / float(std::max(1, item.price.Value));
    };
    // Of equals the first is the best, so one pack at most gets the badge.
    const auto best = std::ranges::max_element(items, {}, worth);
    for (auto item = items.begin(); item != items.end(); ++item)
        put()->Get<BankItem>()->Initialize(*item, int(item - items.begin()), item == best);
}

// One that isn't there is the first one.
void BankPanel::SelectTab(Goods goods) {
    // A shelf with a hidden tab counts as not there, even if a link asks for it.
    const auto isIt = [&](const Shelf& shelf) { return shelf.goods == goods && shelf.tab->Object()->OwnActive(); };
    auto chosen = std::ranges::find_if(_shelves, isIt);
    if (chosen == _shelves.end()) chosen = _shelves.begin();
    for (const Shelf& shelf : _shelves) {
        shelf.tab->SetChosen(&shelf == &*chosen);
        shelf.packs->SetActive(&shelf == &*chosen);
    }
    // Filled when it is first chosen, and not again as long as it has packs.
    if (!chosen->packs->ChildCount()) Fill(*chosen);
    if (chosen->goods == Goods::Blueprints) ShopNotifier::WatchBlueprints();
    // Must come after the switching above, as ShowMissing knows the chosen shelf by its active
    // packs.
    ShowMissing();
}

// Of the chosen shelf: how much more is needed, and the smallest pack that brings it.
void BankPanel::ShowMissing() {
    const Shelf& shelf = *std::ranges::find_if(_shelves, [](const Shelf& one) { return one.packs->OwnActive(); });
    const auto wanted = _wanted.find(shelf.goods);
    const auto money = std::ranges::find(moneys, shelf.goods, [](const auto& one) { return one.goods; });
    int missing = 0;
    // Nothing is missing without a wish, on a shelf that sells no currency, or once the balance
    // covers the wish.
    if (wanted != _wanted.end() && money != std::end(moneys))
        missing = std::max(0, wanted->second - Currency::Get(money->currency)->GetUserBalance());
    if (missing) _hint->SetText("[4fddbb]" + Localization::Text("bank.missing", Text::Grouped(missing)));
    else _hint->SetText(Localization::Text(shelf.hint));
    // With 300 missing and packs of 100, 250, 500 and 1000, only the one of 500 gets the badge.
    // That it is the smallest rests on the packs lying in rising order. If nothing is missing this
    // starts as true, and the loop takes the badge from all of them.
    bool isFound = !missing;
    for (const Ref<BankItem>& item : shelf.packs->GetAllBelow<BankItem>()) {
        const bool isEnough = !isFound && item->Count() >= missing;
        item->ShowEnough(isEnough);
        isFound |= isEnough;
    }
}
