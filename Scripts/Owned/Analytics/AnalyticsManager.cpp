/*
 * Turns what happens in the game into named events with parameters and sends them through Event,
 * which checks for consent. Static listeners at the end hear of deeds and pass them to the methods
 * above; tasks, rewards and offers have methods for other code to call. The counts of matches and
 * sessions, the last start and the play time reached lie in StoredSettings, so they outlast a run.
 * NewGameSession raises the session count and EventMatchStarted the match count, and what is told
 * later relies on both.
 */
#include "AnalyticsManager.h"

#include "AnalyticsData.h"
#include "ArmorController.h"
#include "DateManager.h"
#include "DebugKD.h"
#include "Deeds.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Events/AlwaysHears.h"
#include "Engine/Routines/LastingWork.h"
#include "GameMode.h"
#include "GetServerDateTime.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "Price.h"
#include "PrivacyConsent.h"
#include "PrizeManager.h"
#include "PrizeType.h"
#include "PurchaseController.h"
#include "ServerCopy.h"
#include "ShopPurchaseManager.h"
#include "UserData.h"
#include "WeaponData.h"

// EventBuyItem sends these names through NameOf as the CurrencyType, so renaming a member changes
// what the events say.
DESCRIBE_ENUM(CurrencyAnalyticsType, (None, HardCurrency, SpecialCurrency, SoftCurrency, Real))

static constexpr const char* matches = "AnalyticsMatchCount";
// These keys name values already stored on players' machines. Under a new key the old value is not
// found, and the count begins again at 0.
static constexpr const char* sessions = "AnalyticsSessionCount";
static constexpr const char* lastSession = "AnalyticsPreviousGameDate";
static constexpr const char* timeReached = "CrossSessionTimerState";
// The last start is both written and read in this form. If it changes, dates stored before may no
// longer be readable, and NewGameSession takes such a date for now.
static constexpr const char* dateForm = "MM/dd/yyyy HH:mm:ss";
static StoredSettings& Stored() { return StoredSettings::Protected(); }

int AnalyticsManager::GetMatchCount() { return Stored().Get(matches, 0); }
int AnalyticsManager::GetSessionCount() { return Stored().Get(sessions, 0); }

// The log line is written with or without consent; only the sending depends on it.
void AnalyticsManager::Event(const std::string& name, const Analytics::Parameters& parameters) {
    DebugKD::Log(DebugKD::Type::ANALYTICS, "AnalyticsManager event: " + name);
    if (PrivacyConsent::IsGiven()) Analytics::Tell(name, parameters);
}
// The count already includes the match being played, so this tells events up to and including the
// third match, until a fourth begins. Friendly matches are left out, although they raise the count
// too.
void AnalyticsManager::EventFirstMatches(const std::string& name, const Analytics::Parameters& parameters) {
    constexpr int few = 3;
    if (GetMatchCount() <= few && !ModeController::Rules().isFriendly) Event(name, parameters);
}

// --- Time

void AnalyticsManager::Initialization() {
    Log::Information("AnalyticsManager: Initialization. Adapters.Count = 1");
    Log::Information("AnalyticsManager wait for all adapters ready...");
    // Analytics calls back when it has started, and onInitialized then runs its handlers. Whoever
    // needs to know of the start must have been added by then.
    Analytics::Start([] { onInitialized(); });
}

// Has no end of its own: after each minute it sends the minutes so far, 1, 2, 3 and so on, under
// the same event name.
static Routine TellMinutes(const char* event) {
    for (int minutes = 1;; minutes++) {
        co_await Seconds(60);
        AnalyticsManager::Event(event, {{"SessionTime", minutes}});
    }
}

// The old count and the old date are read first and overwritten last, because the choice of event
// and the test for a long absence need the values from the previous start.
void AnalyticsManager::NewGameSession() {
    constexpr double longAway = 7;  // days after which a player counts as new
    const int before = GetSessionCount();
    CrossSessionTimer();
    // A count of 0 means that no start was stored before, so this one is the first.
    LastingWork::Start(TellMinutes(before ? "Session" : "FirstSession"));
    const DateTime now = GetServerDateTime::dtm;
    // A missing or unreadable date becomes now. The difference is then 0 days, so a first start
    // does not send NewUser.
    const DateTime last = DateTime::Read(Stored().Get(lastSession, ""), dateForm).value_or(now);
    if ((now - last).TotalDays() >= longAway) Event("NewUser");
    Stored().Change({{lastSession, now.Print(dateForm)}, {sessions, before + 1}});
}

// Each run of the game counts from its own start, and begins with the longest time that one before has reached.
void AnalyticsManager::CrossSessionTimer() {
    static constexpr int minutes[] = {1, 3, 5, 10, 15, 20, 25, 30, 35, 40, 50, 60};
    // The stored value is an index into minutes, not a time. Index 3 means that 10 minutes were
    // reached, so the next run sets counters for 10, 15 and upwards, and tells of 10 again. A
    // negative index is raised to 0, and one past the end sets no counter.
    for (int i = std::max(0, Stored().Get(timeReached, 0)); i < std::ssize(minutes); i++)
        DateManager::Instance()->SetTimeCounter(float(minutes[i] * 60), [i] {
            Event("InGameTime", {{"Time", minutes[i]}});
            Stored().Set(timeReached, i);
        });
}

// --- Matches

static constexpr int numberedMatches = 20;

// The list is complete before the first wait, so a change of equipment during the seconds that
// follow does not alter which items are told. The waits spread the events out, one item a second.
static Routine LogBattleEquip() {
    std::vector<std::string> items = WeaponData::Instance().GetAllActiveWeapons();
    for (const ArmorItem& armor : ArmorController::Instance()->GetEquippedItems()) items.push_back(armor.ItemId);
    for (const std::string& item : items) {
        co_await Seconds(1);
        const std::string type = AnalyticsManager::NameOf(PrizeManager::GetItemType(item));
        Analytics::Parameters use{{"IDname", item}, {"Type", type}, {"ItemLVL", 1}};
        // The rate is reckoned anew for each item, so a match that is counted while this runs
        // shows in the items still to come.
        use.emplace_back("WinRate", AnalyticsData::GetTotal());
        AnalyticsManager::Event("ItemGet", AnalyticsManager::AboutPlayer(use));
    }
}

void AnalyticsManager::EventMatchStarted(GameMode mode, bool isInSquad) {
    // The stored count is that of the matches begun before, hence the 1. It is stored here and not
    // at the end, so the fifth match gives StartMatch_5, and EventMatchCompleted, which reads the
    // count as it stands, gives EndMatch_5.
    const int number = GetMatchCount() + 1;
    const Analytics::Parameters played{{"PlayMode", NameOf(mode)}};
    if (number <= numberedMatches) Event("StartMatch_" + std::to_string(number), played);
    if (isInSquad) Event("SquadPlayMatch", played);
    LastingWork::Start(LogBattleEquip());
    Stored().Set(matches, number);
}

void AnalyticsManager::EventMatchCompleted(MatchResult result, GameMode mode) {
    // This may run later, when the server's numbers have come. The mode may be another by then, so
    // isOnline is copied now. Matches that are not online leave totals and streak as they are.
    AnalyticsData::Copy.WhenLoaded([result, isOnline = ModeController::isOnline] {
        AnalyticsData::EndedStreak streak;
        if (isOnline) streak = AnalyticsData::AddMatch(result);
        // The first letter is the Cyrillic one that looks like an "e": whoever reads the events knows it so.
        if (!streak.event.empty()) Event(streak.event, {{"\u0435vent_count", streak.count}, {"Weight", streak.length}});
        AnalyticsData::Save();
    });
    const int number = GetMatchCount();
    const Analytics::Parameters ended{{"EndType", NameOf(result)}};
    const Analytics::Parameters played{{"PlayMode", NameOf(mode)}, {"EndType", NameOf(result)}};
    if (result == MatchResult::Win && number == 1) Event("Match01Win");
    if (result == MatchResult::Lose) Event("Match01Loss");
    // NewGameSession has already counted the present session, so 1 stands for the first and not
    // for the second.
    if (GetSessionCount() == 1) Event("FirstSessionPlayMatch", ended);
    Event("PlayMatch", played);
    if (number <= numberedMatches) Event("EndMatch_" + std::to_string(number), played);
}

// --- What the player owns

Analytics::Parameters AnalyticsManager::AboutPlayer(Analytics::Parameters first) {
    first.emplace_back("SessionNumber", GetSessionCount());
    first.emplace_back("PlayerLVL", int(UserData::Level));
    first.emplace_back("PlayerXPCount", UserData::Score);
    return first;
}
void AnalyticsManager::EventItemGet(const std::string& itemId, PrizeType type, CurrencyLogCategory cause) {
    Event("ItemGet", AboutPlayer({{"Sorce", NameOf(cause)}, {"IDname", itemId}, {"Type", NameOf(type)}}));
}
void AnalyticsManager::EventConsumeItem(const std::string& itemId) {
    Event("ItemDestroy", AboutPlayer({{"IDname", itemId}}));
}
void AnalyticsManager::EventBuyItem(const std::string& itemName, const Price& price) {
    // The currency is asked for its type without a check, so the price must have one.
    const Analytics::Parameters sale{
        {"BuyType", NameOf(PrizeManager::GetItemType(itemName))},
        {"CurrencyType", NameOf(price.Currency->GetAnalyticsType())},
        {"PriceType", NameOf(price.Currency->Type())},
        {"Price", double(price.Value)},
    };
    Event("BuyAll", sale);
}
void AnalyticsManager::EventLevelUp(int level) {
    using enum CurrencyType;
    // A short name for the function that gives the amount spent, which is asked once for each of
    // the three currencies.
    const auto spent = &ShopPurchaseManager::GetSpended;
    using Data = AnalyticsData;
    const Analytics::Parameters state{
        {"Number", level},
        {"SoftCount", UserData::Coins},
        {"HardCount", UserData::Energy},
        {"SpecialCount", UserData::Keys},
        {"SoftCountSpend", spent(COINS)},
        {"HardCountSpend", spent(ENERGY)},
        {"SpecialCountSpend", spent(KEY)},
        {"SessionNumber", GetSessionCount()},
        {"IAPCount", int(PurchaseController::Purchases.size())},
        {"MatchCount", Data::GetMatchCount()},
        {"WinCount", Data::winRate.WinTotal},
        {"DeffCount", Data::winRate.LoseTotal},
        {"MMR", rating()},
        {"WinRate", Data::GetTotal()},
        {"LWLWinRate", Data::GetOnLevel()},
    };
    Event("PlayerLVLUp", state);
    // Comes after the state is put together, so that LWLWinRate still covers the level just
    // finished. It waits for the load because ResetOnLevel also saves.
    AnalyticsData::Copy.WhenLoaded(&AnalyticsData::ResetOnLevel);
}

// The caller chooses the event's name as well as the task's, so one method serves several kinds of
// task.
void AnalyticsManager::EventSoftTask(
    const std::string& newEvent, const std::string& name, PrizeType rewardType, int rewardCount) {
    Event(newEvent, {{"Name", name}, {"RewardType", NameOf(rewardType)}, {"RewardCount", rewardCount}});
}
void AnalyticsManager::EventGetMarathonReward(int day, PrizeType rewardType, int rewardCount) {
    Event("GetMarafonReward", {{"DayNumber", day}, {"RewardType", NameOf(rewardType)}, {"RewardCount", rewardCount}});
}
void AnalyticsManager::EventViewADSkipOrView(const std::string& view) {
    Event("isShowRewardedInterstitials", {{"View", view}});
}

// --- What it hears of

static const Deeds::Listener<Deeds::MatchStarted> started(
    [](const auto& match) { AnalyticsManager::EventMatchStarted(match.mode, match.isInSquad); });
static const Deeds::Listener<Deeds::MatchEnded> ended(
    [](const auto& match) { AnalyticsManager::EventMatchCompleted(match.result, match.mode); });
// Leaving goes the same way as an ended match. It adds to neither wins nor losses, but in an
// online match it does end a streak.
static const Deeds::Listener<Deeds::MatchGivenUp> left(
    [](const auto& match) { AnalyticsManager::EventMatchCompleted(MatchResult::Leave, match.mode); });
static const Deeds::Listener<Deeds::Killed> killed([](const auto& deed) {
    AnalyticsManager::Event("kills", {{"VALUE", deed.kills}});
});
// In modes where the last one standing wins, deaths are not told.
static const Deeds::Listener<Deeds::Died> died([](const auto& deed) {
    if (!ModeController::Rules().lastOneWins) AnalyticsManager::Event("deaths", {{"VALUE", deed.deaths}});
});
static const Deeds::Listener<Deeds::Given> given(
    [](const auto& gift) { AnalyticsManager::EventItemGet(gift.item, gift.type, gift.cause); });
static const Deeds::Listener<Deeds::Used> used([](const auto& deed) { AnalyticsManager::EventConsumeItem(deed.item); });
// A sale that names no item is not told; for the others the price is rebuilt from its amount and
// currency.
static const Deeds::Listener<Deeds::Bought> bought([](const auto& sale) {
    if (sale.item.empty()) return;
    AnalyticsManager::EventBuyItem(sale.item, Price::GetPrice(sale.price, Currency::Get(sale.currency)));
});
// The sign decides which event it is, and the amount is handed on without it: -30 becomes 30
// consumed. An amount of 0 calls neither.
static void CountMoney(int amount, CurrencyLogCategory cause, const Currency& currency) {
    if (amount > 0) AnalyticsManager::EventAddCurrency(cause, amount, currency);
    if (amount < 0) AnalyticsManager::EventConsumeCurrency(cause, -amount, currency);
}
static const AlwaysHears counts(&LogCurrency::onWritten, &CountMoney);
static const Deeds::Listener<Deeds::LevelReached> reached(
    [](const auto& deed) { AnalyticsManager::EventLevelUp(deed.level); });
