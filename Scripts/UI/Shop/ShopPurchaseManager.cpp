/*
 * Takes a price from the player's balance and records it. CanBuy is asked first, then the balance
 * is changed, and only when that succeeds do the counters, the event, the analytics and the
 * currency log follow. A false result therefore means that none of these records was made.
 */
#include "ShopPurchaseManager.h"

#include "AnalyticsManager.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Events.h"
#include "PropManager.h"

static std::string KeyOf(CurrencyType type, const char* ending) { return PrintMember(int(type), MembersOf(type)) + ending; }
static constexpr const char *spent = "SpendCount", *spentOnLevel = "SpendCount_OnLevel";

int ShopPurchaseManager::GetSpended(CurrencyType type) { return StoredSettings::Protected().Get(KeyOf(type, spent), 0); }
int ShopPurchaseManager::GetSpendedOnLevel(CurrencyType type) { return StoredSettings::Protected().Get(KeyOf(type, spentOnLevel), 0); }

bool ShopPurchaseManager::CanBuy(const Price& purchasePrice) {
    // A price of zero or less is refused without a message, so free goods can't go through here.
    if (purchasePrice.Value <= 0) return false;
    if (purchasePrice.Currency->GetUserBalance() >= purchasePrice.Value) return true;
    PropManager::SendGlobalMessage(Localization::Text(LogCurrency::GetNotEnoughCurrencyKey(purchasePrice.Currency->Type())), 3);
    return false;
}

bool ShopPurchaseManager::Buy(const Price& buyPrice, CurrencyLogCategory buyContext, const std::string& itemName) {
    const Currency& currency = *buyPrice.Currency;
    // With a balance of 100 and a price of 30 the new balance is 70. If storing it fails, the
    // purchase fails too.
    if (!CanBuy(buyPrice) || !currency.SetUserBalance(currency.GetUserBalance() - buyPrice.Value)) return false;

    // Both totals grow by the same amount under separate keys.
    for (const char* const counter : {spent, spentOnLevel}) PropManager::AddPrefsInt(KeyOf(currency.Type(), counter), buyPrice.Value);
    Log::Information(std::to_string(GetSpendedOnLevel(CurrencyType::COINS)) + " is coins spended on level");
    Log::Information(std::to_string(GetSpendedOnLevel(CurrencyType::ENERGY)) + " is energy spended on level");
    Log::Information(itemName + " is item that was bought");
    // Listeners get the change of the balance, so a price of 30 arrives as -30.
    Events::ChangeCurrencyEvent(Price::InvertPrice(buyPrice));
    // Without a name the purchase is still counted and logged, but not sent to analytics.
    if (!itemName.empty()) AnalyticsManager::EventBuyItem(itemName, buyPrice);
    LogCurrency::Write(-buyPrice.Value, buyContext, currency);
    return true;
}
