#include "AnalyticsManager.h"

#include "DebugKD.h"
#include "Deeds.h"
#include "Engine/Data/StoredSettings.h"
#include "GameMode.h"
#include "GetServerDateTime.h"
#include "Price.h"
#include "PrizeType.h"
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

template <class Member>
static std::string NameOf(Member member) {
    return PrintMember(int64_t(member), MembersOf(member));
}
static Analytics::Parameters AboutPlayer(Analytics::Parameters first) {
    first.emplace_back("SessionNumber", StoredSettings::Protected().Get("AnalyticsSessionCount", 0));
    first.emplace_back("PlayerLVL", int(UserData::Level));
    first.emplace_back("PlayerXPCount", UserData::Score);
    return first;
}
void AnalyticsManager::EventItemGet(const std::string& itemId, CurrencyLogCategory cause) {
    Event("ItemGet", AboutPlayer({{"IDname", itemId}, {"Cause", NameOf(cause)}}));
}
void AnalyticsManager::EventConsumeItem(const std::string& itemId) { Event("ItemDestroy", AboutPlayer({{"IDname", itemId}})); }
void AnalyticsManager::EventBuyItem(const std::string& itemName, const Price& price) {
    Event("BuyAll", {{"IDname", itemName}, {"Currency", NameOf(price.Currency->Type())}, {"Price", price.Value}});
}
void AnalyticsManager::EventLevelUp(int level) { Event("PlayerLVLUp", AboutPlayer({{"Level", level}, {"Coins", UserData::Coins}, {"Gems", UserData::Energy}})); }
void AnalyticsManager::EventViewADSkipOrView(const std::string& view) { Analytics::Tell("isShowRewardedInterstitials", {{"View", view}}); }

void AnalyticsManager::EventSoftTask(const std::string& newEvent, const std::string& name, PrizeType rewardType, int rewardCount) {
    Event(newEvent, {{"Name", name}, {"RewardType", NameOf(rewardType)}, {"RewardCount", rewardCount}});
}
void AnalyticsManager::EventGetMarathonReward(int day, PrizeType rewardType, int rewardCount) {
    Event("GetMarafonReward", {{"DayNumber", day}, {"RewardType", NameOf(rewardType)}, {"RewardCount", rewardCount}});
}

// --- What it hears of

static const Deeds::Listener<Deeds::MatchStarted> started([](const auto& match) { AnalyticsManager::Event("StartMatch", {{"PlayMode", NameOf(match.mode)}}); });
static const Deeds::Listener<Deeds::MatchEnded> ended([](const auto& match) {
    AnalyticsManager::Event("PlayMatch", {{"PlayMode", NameOf(match.mode)}, {"EndType", NameOf(match.result)}});
});
static const Deeds::Listener<Deeds::Given> given([](const auto& gift) { AnalyticsManager::EventItemGet(gift.item, gift.cause); });
static const Deeds::Listener<Deeds::Used> used([](const auto& deed) { AnalyticsManager::EventConsumeItem(deed.item); });
static const Deeds::Listener<Deeds::Bought> bought([](const auto& sale) {
    if (!sale.item.empty()) AnalyticsManager::EventBuyItem(sale.item, Price::GetPrice(sale.price, Currency::Get(sale.currency)));
});
static const Deeds::Listener<Deeds::LevelReached> reached([](const auto& deed) { AnalyticsManager::EventLevelUp(deed.level); });
