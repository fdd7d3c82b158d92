/*
 * Shows a rewarded advertisement as soon as one is ready. PrepareToShow starts a routine that
 * looks up to five times, a second apart, behind the loading cover.
 */
#include "AdvertisingViewer.h"

#include "DateManager.h"
#include "Engine/Data/Localization.h"
#include "Engine/Services/RewardedAds.h"
#include "Engine/Text/Text.h"
#include "LoadingMenuController.h"
#include "PropManager.h"

static Routine WaitReady(AdViewCategory category, Callback<> success, Callback<> end) {
    constexpr int AttentionCount = 5;
    const auto cover = [](bool state) { LoadingMenuController::Instance()->SetLoadingInOneScene(state); };
    for (int attempt = 0; attempt < AttentionCount; attempt++) {
        if (RewardedAds::IsReady()) {
            Log::Information(Text::Format("An advertisement for {0}", category));
            // The cover goes up only after a failed look, so at the first look there is none to
            // take away.
            if (attempt > 0) cover(false);
            RewardedAds::Show(success, end);
            co_return;
        }
        cover(true);
        co_await RealSeconds(1);
    }
    cover(false);
    PropManager::SendGlobalMessage(Localization::Text("0094"), 2);
    // Nothing was shown, so success is not called.
    end();
}

void AdvertisingViewer::PrepareToShow(AdViewCategory category, Callback<> success, Callback<> end) {
    DateManager::Instance()->Start(WaitReady(category, success, end));
}
