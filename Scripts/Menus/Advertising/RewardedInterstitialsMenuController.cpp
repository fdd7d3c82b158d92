/*
 * Invites the player to an advertisement by a window that shows its prize. ShowPopup waits and
 * checks, then asks PopupWindowsController for the window, and Show fills it in. Both answers are
 * reported and close the window, but only OnShowAds goes on to the viewer, with ViewsDone for the
 * time after it.
 */
#include "RewardedInterstitialsMenuController.h"

#include "AdvertisingViewer.h"
#include "AnalyticsManager.h"
#include "ConfigurationValues.h"
#include "GarageAds.h"
#include "GarageWindows.h"
#include "PopupWindowsController.h"

Routine RewardedInterstitialsMenuController::ShowPopup() {
    constexpr float moment = 3;
    co_await Seconds(moment);
    if (!ConfigurationValues::GetConfigBool("GarageOfferActive")) co_return;
    if (RewardedInterstitialsServerController::Reward().count <= 0) co_return;
    // The checks above give up for good, while this one only holds the window back until it may
    // come.
    co_await Until(&GarageWindows::MayInvite);
    PopupWindowsController::Instance->ShowWindow(WindowName());
}

void RewardedInterstitialsMenuController::Show(const std::shared_ptr<PopupData>& windowData) {
    const Prize prize = RewardedInterstitialsServerController::Reward();
    // Filled in before the base goes on to show the window.
    _reward->SetText("+" + std::to_string(prize.count));
    _picture->SetTexture(prize.GetTexture());
    PopupUiHandler::Show(windowData);
}

void RewardedInterstitialsMenuController::OnShowAds() {
    AnalyticsManager::EventViewADSkipOrView("Show");
    CloseWindow();
    AdvertisingViewer::PrepareToShow(AdViewCategory::FREE_CURRENCY, &RewardedInterstitialsServerController::ViewsDone);
}
void RewardedInterstitialsMenuController::CloseShow() {
    AnalyticsManager::EventViewADSkipOrView("Close");
    CloseWindow();
}
