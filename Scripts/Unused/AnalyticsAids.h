#pragma once
#include "AdvertisingViewer.h"
#include "AnalyticsManager.h"

// Events of what players can't do here. Whoever lets them tells it.
class AnalyticsAids {
public:
    static void EventItemUpgrade(const std::string& itemName, int itemLevel);
    static void EventBuyOffer(const std::string& inAppId);
    static void EventNewProgress();  // he has begun anew, perhaps on a new device
    static void EventRestoreAcc();   // he has his old account back, and needs no greeting
    // A level or a price below 0: it isn't about that.
    static void EventVip(const std::string& newEvent, int vipLevel, int upLevel = -1, int price = -1);
    static void EventPlayerLvl(int level, int softSpent, int hardSpent, int soft, int hard);

    struct AdValue {
        int64_t microUnits = 0;  // millionths of the currency
        std::string currency;
    };
    // Fails for what PlaceOf has no name for, such as a prize that is doubled.
    static void EventViewAds(AdViewCategory adsCategory);
    static void EventViewADSkipOrView(
        AdViewCategory adsCategory, const std::string& categoryEndMode, const AdValue& adValue);
};

// For developers who want to see whether events arrive.
class AnalitycSkip {
public:
    static void AnalyticTestMinimized();
    static void AnalyticTestClosed();
    static void Test();
};
