#include "AnalyticsAids.h"

#include <stdexcept>

#include "QBRgarageManager.h"
#include "UserData.h"

static void Tell(const std::string& event, const Analytics::Parameters& parameters) { AnalyticsManager::Event(event, AnalyticsManager::AboutPlayer(parameters)); }

void AnalyticsAids::EventItemUpgrade(const std::string& itemName, int itemLevel) { Tell("ItemUpgrade", {{"ItemLVL", itemLevel}, {"IDname", itemName}}); }
void AnalyticsAids::EventBuyOffer(const std::string& inAppId) { Tell("BuyOffers", {{"IDname", inAppId}}); }
void AnalyticsAids::EventNewProgress() {
    Analytics::Parameters progress{{"NewProgress", 1}};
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
    if (upLevel >= 0) vip.emplace_back("UpgradeLVL", upLevel);
    if (price >= 0) vip.emplace_back("CurrencyPrice", price);
    Tell(newEvent, vip);
}
void AnalyticsAids::EventPlayerLvl(int level, int softSpent, int hardSpent, int soft, int hard) {
    AnalyticsManager::Event(
        "player_lvl_" + std::to_string(level), {{"softcurrencyspend", softSpent}, {"hardcurrencyspend", hardSpent}, {"softcurrency", soft}, {"hardcurrency", hard}});
}

// The spelling is that of those who read the events.
static Analytics::Parameters PlaceOf(AdViewCategory adsCategory) {
    switch (adsCategory) {
        case AdViewCategory::MULTIPLE_BATTLE_REWARD:
            return {{"Playcment", "MultiplaerMatchReward"}};
        case AdViewCategory::ARENA_RESPAWN:
            return {{"Playcment", "ArenaReliveAdv"}};
        case AdViewCategory::FAST_RESPAWN:
            return {{"Playcment", "ReliveAdv"}};
        case AdViewCategory::FREE_CURRENCY:
            return {{"Playcment", "FreeCurrency"}};
        default:
            throw std::out_of_range("adsCategory");
    }
}
void AnalyticsAids::EventViewAds(AdViewCategory adsCategory) { AnalyticsManager::Event("OpenRewardAD", PlaceOf(adsCategory)); }
void AnalyticsAids::EventViewADSkipOrView(AdViewCategory adsCategory, const std::string& categoryEndMode, const AdValue& adValue) {
    const double revenue = double(adValue.microUnits) / 1'000'000;
    AnalyticsManager::Event("Revenue", {{"quantity", 1}, {"price", revenue}, {"value", revenue}, {"Revenue", revenue}});
    Analytics::Parameters view = PlaceOf(adsCategory);
    view.insert(view.end(), {{"EndMode", categoryEndMode}, {"currency", adValue.currency}});
    AnalyticsManager::Event("RewardAD", view);
}
