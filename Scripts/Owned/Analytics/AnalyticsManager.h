#pragma once
#include "CurrencyType.h"
#include "Engine/Events/HandlerList.h"
#include "Engine/Services/Analytics.h"
#include "Singleton.h"

class Currency;
struct Price;
enum class PrizeType : uint8_t;

// Tells the makers of the game what players do in it: the deeds that it hears of, and by Event whatever else others think worth it, such as a page
// that was opened.
class AnalyticsManager : public Singleton<AnalyticsManager> {
public:
    static inline HandlerList<> onInitialized;
    void Initialization();
    void NewGameSession();

    static void Event(const std::string& name, const Analytics::Parameters& parameters = {});
    static void EventItemGet(const std::string& itemId, CurrencyLogCategory cause);
    static void EventSoftTask(const std::string& newEvent, const std::string& name, PrizeType rewardType, int rewardCount);
    static void EventGetMarathonReward(int day, PrizeType rewardType, int rewardCount);
    static void EventConsumeItem(const std::string& itemId);
    static void EventBuyItem(const std::string& itemName, const Price& price);
    static void EventLevelUp(int level);
    static void EventViewADSkipOrView(const std::string& view);  // how the player answered an offer that came by itself: "Show" or "Close"
    // Nobody asks for these yet.
    static void EventAddCurrency(CurrencyLogCategory, int, const Currency&) {}
    static void EventConsumeCurrency(CurrencyLogCategory, int, const Currency&) {}
};
