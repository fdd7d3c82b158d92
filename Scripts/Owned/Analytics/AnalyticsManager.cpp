#include "AnalyticsManager.h"

#include "DebugKD.h"
#include "Engine/Data/StoredSettings.h"
#include "GetServerDateTime.h"
#include "Price.h"
#include "UserData.h"

void AnalyticsManager::Initialization() {
    Log::Information("AnalyticsManager: Initialization. Adapters.Count = 1");
    Log::Information("AnalyticsManager wait for all adapters ready...");
    Analytics::Start([] { onInitialized(); });
}

void AnalyticsManager::NewGameSession() {
    constexpr double longAway = 7;  // days after which a player counts as new
    StoredSettings& stored = StoredSettings::Protected();
    DateTime before;
    GetServerDateTime::TryParseDateTimeSQL(stored.Get("AnalyticsPreviousGameDate", ""), before);
    if ((GetServerDateTime::dtm - before).TotalDays() >= longAway) Event("NewUser");
    stored.Set("AnalyticsPreviousGameDate", GetServerDateTime::DateForSQL());
    stored.Set("AnalyticsSessionCount", stored.Get("AnalyticsSessionCount", 0) + 1);
}

void AnalyticsManager::Event(const std::string& name, const Analytics::Parameters& parameters) {
    DebugKD::Log(DebugKD::Type::ANALYTICS, "AnalyticsManager event: " + name);
    Analytics::Tell(name, parameters);
}

static Analytics::Parameters AboutPlayer(Analytics::Parameters first) {
    first.emplace_back("SessionNumber", StoredSettings::Protected().Get("AnalyticsSessionCount", 0));
    first.emplace_back("PlayerLVL", int(UserData::Level));
    first.emplace_back("PlayerXPCount", UserData::Score);
    return first;
}
void AnalyticsManager::EventItemGet(const std::string& itemId, CurrencyLogCategory cause) {
    Event("ItemGet", AboutPlayer({{"IDname", itemId}, {"Cause", PrintMember(int(cause), MembersOf(cause))}}));
}
void AnalyticsManager::EventConsumeItem(const std::string& itemId) { Event("ItemDestroy", AboutPlayer({{"IDname", itemId}})); }
void AnalyticsManager::EventBuyItem(const std::string& itemName, const Price& price) {
    Event("BuyAll", {{"IDname", itemName}, {"Currency", PrintMember(int(price.Currency->Type()), MembersOf(CurrencyType()))}, {"Price", price.Value}});
}
void AnalyticsManager::EventLevelUp(int level) { Event("PlayerLVLUp", AboutPlayer({{"Level", level}, {"Coins", UserData::Coins}, {"Gems", UserData::Energy}})); }
