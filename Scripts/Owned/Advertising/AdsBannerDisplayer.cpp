/*
 * Keeps two flags: _isOn says whether this run has banners, _isWanted whether the present screen
 * has room for one. Opening and closing menus change the wish, ObserveBanner acts on it once a
 * second, and HideBanner withdraws it at once.
 */
#include "AdsBannerDisplayer.h"

#include "ConfigurationValues.h"
#include "DateManager.h"
#include "Engine/Routines/LastingWork.h"
#include "GetServerDateTime.h"
#include "LevelLoader.h"
#include "MediationAdapter.h"
#include "MenuController.h"
#include "PurchaseController.h"
#include "UserData.h"

// New players and those who have paid lately are left in peace, unless the server has marked their account.
bool AdsBannerDisplayer::NeedShowBanners() {
    if (!ConfigurationValues::GetConfigBool("BannerAdsEnable")) return false;
    // Passes over the limits in days, but not over the switch above.
    if (UserData::Rogue) return true;
    const int daysInGame = (GetServerDateTime::dtm - UserData::LastNewGame).Days();
    // Both limits are exclusive: with DayStartShowingBanner at 3, banners begin on day 4.
    return daysInGame > ConfigurationValues::GetConfigInt("DayStartShowingBanner") &&
        PurchaseController::DaysWithoutDonate() > ConfigurationValues::GetConfigInt("DaysAfterDonateToShowAds");
}

void AdsBannerDisplayer::Init() {
    // Keeps the handlers and the loop from being added twice. A refusal leaves _isOn false, so a
    // later call decides anew.
    if (_isOn || !NeedShowBanners()) return;
    Log::Information("There are banners in this run");
    _isOn = true;
    FollowMenus();
    LevelLoader::OnLevelChanging.Add(&HideBanner);
    DateManager::OnPurchaseComplete.Add([](bool isPaid) {
        if (!isPaid) return;
        // Has to come before _isOn is cleared, since HideBanner reaches the adapter only while
        // that is true.
        HideBanner();
        _isOn = false;
    });
    LastingWork::Start(ObserveBanner());
}

// A private chat is opened with true.
static bool HasRoom(const MenuType& menu, const MenuParams& parameters) {
    // A chat without a parameter counts as the public one.
    return menu == MenuType::Chat && !parameters.At(0, false);
}

void AdsBannerDisplayer::FollowMenus() {
    MenuEvents::OnOpenMenu.Add([](const MenuType& menu, const MenuEvents::Params& parameters, const std::string&) {
        // Clears _isWanted too, so the new wish has to be set after it.
        HideBanner();
        _isWanted = HasRoom(menu, *parameters);
    });
    // What closes is still there, on top.
    MenuEvents::OnCloseMenu.Add([](const MenuType&) {
        HideBanner();
        if (!MenuController::Instance) return;
        const std::vector<Ref<MenuBase>> menus = MenuController::Instance->GetOpenedMenus();
        // The closing menu is still the last in the list: of two, index 0 is the one that comes to
        // light. With fewer there is nothing below, and the wish stays cleared.
        if (menus.size() < 2) return;
        const MenuBase& below = *menus[menus.size() - 2];
        _isWanted = HasRoom(below.Type(), below.Params());
    });
}

void AdsBannerDisplayer::HideBanner() {
    _isWanted = false;
    if (_isOn) MediationAdapter::HideBanner();
}

Routine AdsBannerDisplayer::ObserveBanner() {
    // A wish that is withdrawn before the next round never shows anything.
    for (; _isOn; co_await RealSeconds(1))
        if (_isWanted) MediationAdapter::ShowBanner();
}
