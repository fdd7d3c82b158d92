/*
 * Turns what happens to a player into named events with parameters and hands them to
 * AnalyticsManager. Upgrades, offers and VIP events pass through Tell, which sends their
 * parameters through AnalyticsManager::AboutPlayer first; the others go out with just what they
 * list here. The two advertising events share PlaceOf, which names the place, and ComesByItself,
 * which helps to choose the event's name. Nothing is kept here between calls, but EventRestoreAcc
 * also changes the state of QBRgarageManager.
 */
#include "AnalyticsAids.h"

#include <stdexcept>

#include "Engine/Maths/Random.h"
#include "QBRgarageManager.h"
#include "UserData.h"

static void Tell(const std::string& event, const Analytics::Parameters& parameters) {
    AnalyticsManager::Event(event, AnalyticsManager::AboutPlayer(parameters));
}

void AnalyticsAids::EventItemUpgrade(const std::string& itemName, int itemLevel) {
    Tell("ItemUpgrade", {{"ItemLVL", itemLevel}, {"IDname", itemName}});
}
void AnalyticsAids::EventBuyOffer(const std::string& inAppId) { Tell("BuyOffers", {{"IDname", inAppId}}); }
void AnalyticsAids::EventNewProgress() {
    Analytics::Parameters progress{{"NewProgress", 1}};
    // The second parameter is there only for a new user, so its absence is what marks a known one.
    if (UserData::IsNewUser) progress.emplace_back("NewDeviceID", 1);
    AnalyticsManager::Event("UserAcc1", progress);
}
void AnalyticsAids::EventRestoreAcc() {
    AnalyticsManager::Event("RestoreAcc");
    QBRgarageManager::SetPrivacyAccepted(true);
    QBRgarageManager::SetNameEntered(true);
}
void AnalyticsAids::EventVip(const std::string& newEvent, int vipLevel, int upLevel, int price) {
    Analytics::Parameters vip{{"VipLVL", vipLevel}};
    // Only numbers below 0 are left out, so a level or price of 0 is still sent: a vipLevel of 2
    // with an upLevel of 0 and no price gives VipLVL 2 and UpgradeLVL 0.
    if (upLevel >= 0) vip.emplace_back("UpgradeLVL", upLevel);
    if (price >= 0) vip.emplace_back("CurrencyPrice", price);
    Tell(newEvent, vip);
}
void AnalyticsAids::EventPlayerLvl(int level, int softSpent, int hardSpent, int soft, int hard) {
    const Analytics::Parameters money{
        {"softcurrencyspend", softSpent},
        {"hardcurrencyspend", hardSpent},
        {"softcurrency", soft},
        {"hardcurrency", hard},
    };
    // The level is part of the name, so level 7 is sent as "player_lvl_7" and each level makes an
    // event of its own.
    AnalyticsManager::Event("player_lvl_" + std::to_string(level), money);
}

// The spelling is that of those who read the events.
static std::string PlaceOf(AdViewCategory adsCategory) {
    using enum AdViewCategory;
    switch (adsCategory) {
        case SKIPPABLE:
            return "AutomaticAdvertising";
        case FIVE_DAYS_WITHOUT_DONATE:
            return "DidnDonate";
        case MULTIPLE_BATTLE_REWARD:
            return "MultiplaerMatchReward";
        case SWITCH_MISSION:
            return "TaskRefreshAdv";
        case ARENA_RESPAWN:
            return "ArenaReliveAdv";
        case FAST_RESPAWN:
            return "ReliveAdv";
        case FREE_CURRENCY:
            return "FreeCurrency";
        case TEST_ARMOR_BY_ADS:
        // Armour and guns share one name, so the events don't tell which of them was tried.
        case TEST_GUN_BY_ADS:
            return "TestItemAdv";
        case MATCH_START:
            return "StartMatchReward";
        // AD_REWARDED_INTERSTITIAL ends here too, which is why EventViewADSkipOrView looks for it
        // before it asks for a place.
        default:
            throw std::out_of_range("adsCategory");
    }
}
static bool ComesByItself(AdViewCategory adsCategory) {
    return adsCategory == AdViewCategory::SKIPPABLE || adsCategory == AdViewCategory::FIVE_DAYS_WITHOUT_DONATE;
}

void AnalyticsAids::EventViewAds(AdViewCategory adsCategory) {
    const char* const event = ComesByItself(adsCategory) ? "OpenInterstialAD" : "OpenRewardAD";
    AnalyticsManager::Event(event, {{"Playcment", PlaceOf(adsCategory)}});
}
void AnalyticsAids::EventViewADSkipOrView(
    AdViewCategory adsCategory, const std::string& categoryEndMode, const AdValue& adValue) {
    // Made a double before the division, so that the fraction stays: 2500000 micro units give 2.5.
    const double revenue = double(adValue.microUnits) / 1'000'000;
    AnalyticsManager::Event("Revenue", {{"quantity", 1}, {"price", revenue}, {"value", revenue}, {"Revenue", revenue}});
    const bool isOffered = adsCategory == AdViewCategory::AD_REWARDED_INTERSTITIAL;
    const std::string offered = "RewardedInterstitials";
    // For this one category the same text is both the place and the name of the event, and
    // PlaceOf, which would throw, isn't called.
    Analytics::Parameters view{{"Playcment", isOffered ? offered : PlaceOf(adsCategory)}, {"EndMode", categoryEndMode}};
    // Advertisements that come by themselves are told without their currency.
    if (!ComesByItself(adsCategory)) view.emplace_back("currency", adValue.currency);
    AnalyticsManager::Event(isOffered ? offered : ComesByItself(adsCategory) ? "InterstialAD" : "RewardAD", view);
}

void AnalitycSkip::AnalyticTestMinimized() { AnalyticsManager::Event("Minimized_Application"); }
void AnalitycSkip::AnalyticTestClosed() { AnalyticsManager::Event("Closed_Application"); }
void AnalitycSkip::Test() {
    // Drawn anew at each call, so the value and the price of one test event differ from each other
    // as a rule.
    const auto anything = [] { return double(Random::Between(0.f, 1.f)); };
    AnalyticsManager::Event("earn_virtual_currency",
        {{"value", anything()}, {"quantity", 1}, {"price", anything()}, {"virtual_currency_name", "USD"}});
}
