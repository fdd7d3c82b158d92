/*
 * Decides which advertisements follow a match or come before one. BeginResult judges the reward
 * once per result, and SetMultiplied notes that the player has watched one for it, which ends the
 * offer and also spares him the one on his way out. Show counts the ways out and asks
 * CheckSkippingAds. The count of watched ones and its date lie in the protected settings, so they
 * outlast the run.
 */
#include "AfterMatchAdsController.h"

#include "AdvertisementBuff.h"
#include "AdvertisingViewer.h"
#include "ConfigurationValues.h"
#include "GetServerDateTime.h"
#include "PurchaseController.h"
#include "UserData.h"

static constexpr const char *DATE = "SkippingAdsDate", *DAY_COUNT = "SkippingAdsDayCount";

// New players and those who have paid lately are left in peace.
static double DaysInGame() { return (GetServerDateTime::dtm - UserData::LastNewGame).TotalDays(); }
static int DaysForBuyers() { return ConfigurationValues::GetConfigInt("DaysAfterDonateToShowAds"); }

void AfterMatchAdsController::Show(Callback<> goOn) {
    // Counts every way out, also those without an advertisement, as the frequency goes by it.
    _views++;
    if (CheckSkippingAds()) AdvertisingViewer::ShowSkipping(goOn);
    else goOn();
}
bool AfterMatchAdsController::CheckSkippingAds() {
    const int frequency = ConfigurationValues::GetConfigIntByPlatform("SkippedAdsFrequency");
    if (!ConfigurationValues::GetConfigBool("AfterMatchAdsEnable") || _isMultiplied) return false;
    // With a frequency of 3 the ways out 3, 6 and 9 qualify. Zero turns them off, and has to be
    // tested first because of the division.
    if (!frequency || _views % frequency != 0) return false;
    return DaysInGame() >= ConfigurationValues::GetConfigInt("DayStartShowingAfterMatchAds") &&
        PurchaseController::DaysWithoutDonate() >= DaysForBuyers();
}

void AfterMatchAdsController::BeginResult(const MatchReward& reward) {
    // Both bounds belong to the range: from 10 to 50, an amount of 10 or 50 still counts.
    const auto lies = [](int amount, const char* least, const char* most) {
        return amount >= ConfigurationValues::GetConfigInt(least) && amount <= ConfigurationValues::GetConfigInt(most);
    };
    _isMultiplied = false;
    // CanShowRewardedAd comes last because it may reset the stored count; a reward outside the
    // ranges leaves that untouched.
    _isGoodReward = lies(reward.Experience, "MinExpForADS", "MaxExpForADS") &&
        lies(reward.Coins, "MinGoldForADS", "MaxGoldForADS") && CanShowRewardedAd();
}

// So many in a row; the count begins anew after a day without any.
bool AfterMatchAdsController::CanShowRewardedAd() {
    StoredSettings& stored = StoredSettings::Protected();
    DateTime last;
    // A missing or unreadable date is taken as the present server time.
    if (!GetServerDateTime::TryParseDateTimeSQL(stored.Get(DATE, ""), last)) last = GetServerDateTime::dtm;
    // With SkippedAdsCount at 3, stored counts of 0, 1 and 2 still allow one.
    if (!GetServerDateTime::IsNextDay(last))
        return stored.Get(DAY_COUNT, 0) < ConfigurationValues::GetConfigInt("SkippedAdsCount");
    stored.Change({{DATE, GetServerDateTime::DateForSQL()}, {DAY_COUNT, 0}});
    return true;
}
void AfterMatchAdsController::SetMultiplied() {
    StoredSettings& stored = StoredSettings::Protected();
    _isMultiplied = true;
    // The date moves along with each view, so the pause is measured from the last one, not from
    // the first of the row.
    stored.Change({{DATE, GetServerDateTime::DateForSQL()}, {DAY_COUNT, stored.Get(DAY_COUNT, 0) + 1}});
}
// The order matters: NeedToShowProposal may write the stored number of battles, which happens only
// if there is something to raise.
bool AfterMatchAdsController::ShowAdsReminder() { return MayMultiply() && !AdvertisementBuff::NeedToShowProposal(); }

static bool IsDueBeforeMatch() {
    // Both limits are exclusive here, while CheckSkippingAds includes them: a player at exactly
    // the limit gets none before a match yet.
    return ConfigurationValues::GetConfigBool("BeforeMatchAdsEnable") &&
        DaysInGame() > ConfigurationValues::GetConfigInt("DayStartShowingBeforeMatchAds") &&
        PurchaseController::DaysWithoutDonate() > DaysForBuyers();
}
void BeforeMatchAdsController::Show(Callback<> goOn) {
    if (IsDueBeforeMatch()) AdvertisingViewer::ShowSkipping(goOn);
    else goOn();
}
