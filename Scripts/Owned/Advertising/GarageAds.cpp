#include "GarageAds.h"

#include "ConfigurationValues.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/StoredSettings.h"
#include "GetServerDateTime.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "PostponeController.h"

static constexpr const char* next = "GarageAdsNextTime";

static TimeSpan Period() {
    constexpr int usual = 30;
    const int minutes = ConfigurationValues::GetConfigIntByPlatform("GarageAdsPeriod");
    return TimeSpan::FromSeconds(60 * (minutes > 0 ? minutes : usual));
}

// Each answer of the server puts the clock right by a moment. Where
// it was set back by more, nobody waits until it is there again.
TimeSpan GarageAds::Wait() {
    DateTime time;
    if (!GetServerDateTime::TryParseDateTimeSQL(StoredSettings::Account().Get(next, ""), time)) return {};
    const TimeSpan left = time - GetServerDateTime::dtm, period = Period();
    return left.ticks > 2 * period.ticks ? TimeSpan() : std::clamp(left, TimeSpan(), period);
}

// What the player has watched it for and the wait for the next one are on the disk together.
void GarageAds::ViewsDone() {
    const int doubles = ConfigurationValues::GetConfigIntByPlatform("GarageAdsMultiplyCount");
    Pay(Reward(), CurrencyLogCategory::AD_GARAGE, doubles);
    PostponeController::SaveWith(next, GetServerDateTime::ConvertDateToString(GetServerDateTime::dtm + Period()));
    PostponeController::SaveNow();
}

Prize GarageAds::Read(const char* key) {
    Prize prize;
    std::string mistake;
    const std::string text = ConfigurationValues::GetConfigurationStringByPlatform(key);
    if (!text.empty() && !Json::Read(text, prize, &mistake))
        Log::Error(std::string(key) + " can't be read: " + mistake);
    return prize;
}

void GarageAds::Pay(const Prize& prize, CurrencyLogCategory why, int doubles) {
    if (prize.count < 1) return;
    prize.ApplyReward(why);
    MenuEvents::OpenMenuEvent(
        MenuType::GetPrize, {prize.type, prize.count, prize.prizeId, prize.forcedTexture, false, doubles});
}
