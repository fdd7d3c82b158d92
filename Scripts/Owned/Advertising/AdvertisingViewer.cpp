/*
 * Leads the player to an advertisement and back to what he was doing. PrepareToShow admits one
 * request at a time and leaves it to WaitReady, which waits behind a cover and gives up with a
 * message; ShowSkipping doesn't wait and goes on at once if nothing is ready.
 */
#include "AdvertisingViewer.h"

#include "Engine/Data/Localization.h"
#include "Engine/Routines/LastingWork.h"
#include "Engine/Text/Text.h"
#include "LoadingMenuController.h"
#include "MediationAdapter.h"
#include "Messages.h"
#include "Reachability.h"

using Kind = Advertisements::Kind;

void AdvertisingViewer::StartInit() { MediationAdapter::Instance(); }

static Routine WaitReady(AdViewCategory category, Callback<> success, Callback<> end) {
    constexpr int AttentionCount = 5;
    std::function<void()> uncover;
    // The first attempt is made before any cover, so one that is ready appears without a flicker.
    // Five attempts with a second after each make about five seconds.
    for (int attempt = 0; attempt < AttentionCount; attempt++) {
        // Without a network the player couldn't be given what he watches it for.
        if (Reachability::IsThere() && MediationAdapter::Instance().IsReady(Kind::Rewarded)) {
            Log::Information(Text::Format("An advertisement for {0}", category));
            if (uncover) uncover();
            MediationAdapter::Instance().ShowRewarded(success, end);
            co_return;
        }
        if (!uncover) uncover = LoadingMenuController::Cover();
        co_await RealSeconds(1);
    }
    // Set by now in any case, as the first failed attempt has laid the cover.
    uncover();
    Messages::Show(Localization::Text("0094"), 2);
    end();
}

// Whoever presses twice watches one.
void AdvertisingViewer::PrepareToShow(AdViewCategory category, Callback<> success, Callback<> end) {
    // The second request gets only its end, and the flag stays with the first one.
    if (std::exchange(_isWatching, true)) return end();
    const auto over = [end] {
        // Released before the end is told, so that the end may ask for another advertisement.
        _isWatching = false;
        end();
    };
    LastingWork::Start(WaitReady(category, success, over));
}

// The cover goes first: the way may lead behind another one.
void AdvertisingViewer::ShowSkipping(Callback<> goOn) {
    if (!MediationAdapter::Instance().IsReady(Kind::Interstitial)) return goOn();
    MediationAdapter::Instance().ShowSkipped([goOn, uncover = LoadingMenuController::Cover()] {
        uncover();
        goOn();
    });
}
