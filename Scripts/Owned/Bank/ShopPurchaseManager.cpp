/*
 * Settles a sale for game currency within one call: it checks that selling is possible and the
 * price can be paid, hands the goods over, takes the money and then updates counters, log and
 * listeners. The Buy for a Prize first checks the goods themselves and then goes on into the
 * general one. Every refusal returns before the balance is touched.
 */
#include "ShopPurchaseManager.h"

#include "Deeds.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Events.h"
#include "ItemKind.h"
#include "Messages.h"
#include "PostponeController.h"
#include "Reachability.h"
#include "ServerCopy.h"
#include "StoreDelivery.h"
#include "TransferController.h"

// Each currency has its own pair of counters, such as "COINSSpendCount" and
// "COINSSpendCount_OnLevel".
static std::string KeyOf(CurrencyType type, const char* ending) {
    return PrintMember(int(type), MembersOf(type)) + ending;
}
static constexpr const char *spent = "SpendCount", *spentOnLevel = "SpendCount_OnLevel";

int ShopPurchaseManager::GetSpended(CurrencyType type) { return StoredSettings::Account().Get(KeyOf(type, spent), 0); }
int ShopPurchaseManager::GetSpendedOnLevel(CurrencyType type) {
    return StoredSettings::Account().Get(KeyOf(type, spentOnLevel), 0);
}

// Returns false in every case, so a caller can tell the reason and refuse in one statement.
static bool Refuse(const std::string& reason) {
    Messages::Show(Localization::Text(reason), 3);
    return false;
}

// A price of zero or less is refused without a call of onTooLittle, so nothing free can go through
// Buy. A balance of exactly the price is enough.
bool ShopPurchaseManager::CanBuy(const Price& purchasePrice) {
    if (purchasePrice.Value <= 0) return false;
    const bool isEnough = purchasePrice.Currency->GetUserBalance() >= purchasePrice.Value;
    if (!isEnough) onTooLittle(purchasePrice);
    return isEnough;
}
// The first obstacle decides the message: connection, then loading, then the disk.
bool ShopPurchaseManager::MaySell() {
    if (!Reachability::IsThere()) return Refuse("notice.offline.refused");
    if (ServerCopy::IsAnyMissing() || TransferController::Instance().IsSignedOut()) return Refuse("shop.loading");
    return PostponeController::CanSave() || Refuse("notice.disk.refused");
}

bool ShopPurchaseManager::Buy(const Price& buyPrice, CurrencyLogCategory buyContext, const Prize& goods) {
    if (goods.WeHaveThis()) return Refuse("shop.owned");
    // Without this the player could pay gems for what his money has already bought and is still on
    // its way.
    if (StoreDelivery::IsUnderWay(goods)) return Refuse("bank.later");
    if (!ServerCopy::IsKnown(ItemKind::Of(goods.type).changes)) return Refuse("shop.withheld");
    return Buy(buyPrice, buyContext, goods.prizeId, [&] { return goods.Give(); });
}

// All changes of a frame get onto the disk together, before any of them is
// sent: see PostponeController. So it is enough that nothing here waits.
bool ShopPurchaseManager::Buy(const Price& buyPrice, CurrencyLogCategory buyContext, const std::string& itemName,
    const std::function<bool()>& handOver, const char* whyNot) {
    // MaySell comes first, so that a balance that isn't loaded yet isn't taken for too little.
    if (!MaySell() || !CanBuy(buyPrice)) return false;
    bool isHandedOver = true;  // whoever is told of it may fail: it is his by then, and has to be paid
    Guard("the sale of " + itemName, [&] { isHandedOver = handOver(); });
    if (!isHandedOver) {
        Log::Error("This can't be sold, since it can't be handed over: " + itemName);
        return Refuse(whyNot);
    }
    const Currency& currency = *buyPrice.Currency;
    // The balance is read again after the goods are given, since they may have changed it: with
    // 100, a price of 30 and goods that bring 5, 75 remain.
    currency.SetUserBalance(currency.GetUserBalance() - buyPrice.Value);

    const std::string all = KeyOf(currency.Type(), spent), onLevel = KeyOf(currency.Type(), spentOnLevel);
    StoredSettings& counters = StoredSettings::Account();
    counters.Change({
        {all, counters.Get(all, 0) + buyPrice.Value},
        {onLevel, counters.Get(onLevel, 0) + buyPrice.Value},
    });
    Log::Information(std::to_string(GetSpendedOnLevel(CurrencyType::COINS)) + " is coins spended on level");
    Log::Information(std::to_string(GetSpendedOnLevel(CurrencyType::ENERGY)) + " is energy spended on level");
    Log::Information(itemName + " is item that was bought");
    Events::ChangeCurrencyEvent(Price::InvertPrice(buyPrice));
    // Spending is logged as a negative amount: a price of 30 is written as -30.
    LogCurrency::Write(-buyPrice.Value, buyContext, currency);
    Deeds::Tell(Deeds::Bought{itemName, buyPrice.Value, currency.Type(), buyContext});
    return true;
}
