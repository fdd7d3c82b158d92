#pragma once
#include "CurrencyType.h"
#include "Engine/Events/HandlerList.h"
#include "Engine/Services/Analytics.h"
#include "MatchResult.h"
#include "Singleton.h"

class Currency;
struct Price;
enum class GameMode : int16_t;
enum class PrizeType : uint8_t;

// Tells the makers of the game what players do in it: the deeds that it hears of, and by Event whatever else others
// think worth it, such as a page that was opened. Docs/analytics.md has all events. None says who the player is or what
// he has written, and as long as he has not accepted the privacy policy none is told, nor kept for later.
class AnalyticsManager : public Singleton<AnalyticsManager> {
public:
    static inline HandlerList<> onInitialized;
    void Initialization();
    void NewGameSession();

    static void Event(const std::string& name, const Analytics::Parameters& parameters = {});
    // Only until the player has played a few matches.
    static void EventFirstMatches(const std::string& name, const Analytics::Parameters& parameters = {});

    static int GetMatchCount();    // that he has begun on this machine, with the one that he plays
    static int GetSessionCount();  // how often he has started the game there, with this time

    static void EventMatchStarted(GameMode mode, bool isInSquad);
    static void EventMatchCompleted(MatchResult result, GameMode mode);
    static void EventItemGet(const std::string& itemId, PrizeType type, CurrencyLogCategory cause);
    static void EventConsumeItem(const std::string& itemId);
    static void EventBuyItem(const std::string& itemName, const Price& price);
    static void EventLevelUp(int level);
    static void EventSoftTask(
        const std::string& newEvent, const std::string& name, PrizeType rewardType, int rewardCount);
    static void EventGetMarathonReward(int day, PrizeType rewardType, int rewardCount);
    // How the player answered an offer that came by itself: "Show" or "Close".
    static void EventViewADSkipOrView(const std::string& view);
    // Nobody asks for these yet.
    static void EventAddCurrency(CurrencyLogCategory, int, const Currency&) {}
    static void EventConsumeCurrency(CurrencyLogCategory, int, const Currency&) {}

    static inline int (*rating)() = [] { return 0; };  // how strong he is among others; whoever reckons it answers

    // --- For those who make events
    template <class Member>
    static std::string NameOf(Member member) {
        return PrintMember(int64_t(member), MembersOf(member));
    }
    static Analytics::Parameters AboutPlayer(Analytics::Parameters first);  // and how far he is

private:
    static void CrossSessionTimer();
};
