/*
 * Keeps advertisements loaded and passes their events on to whoever waits for them. Once the
 * service has started, LoadAll asks for each kind; the Show methods store the callbacks, and Hear
 * takes them out, calls them and loads the next one.
 */
#include "MediationAdapter.h"

#include "AdsBannerDisplayer.h"
#include "AnalyticsManager.h"
#include "Engine/Log/Log.h"

// The handlers are added before Start, so that nothing it reports can be missed.
MediationAdapter::MediationAdapter() {
    Advertisements::onStarted.Add(&LoadAll);
    Advertisements::onEvent.Add([this](Kind kind, Advertisements::Event event) { Hear(kind, event); });
    Advertisements::onPaid.Add(&TellRevenue);
    Advertisements::Start();
}

void MediationAdapter::LoadAll() {
    Load(Kind::Rewarded);
    Load(Kind::Interstitial);
    Advertisements::LoadBanner("b5d6f2094e1a73c8", 320, {0, 0, 0, 0});
    // After the loading, as from here on the displayer may ask for the banner.
    AdsBannerDisplayer::Init();
}
void MediationAdapter::Load(Kind kind) {
    Advertisements::Load(kind, kind == Kind::Rewarded ? "8a2c5b07e1d94f36" : "3e90d1f6b82a5c47");
}

void MediationAdapter::ShowRewarded(const Callback<>& success, const Callback<>& end) {
    // Ends before anything is stored, so the callbacks of one that is already running aren't
    // overwritten.
    if (!IsReady(Kind::Rewarded)) return end();
    _success = success;
    _end = end;
    Advertisements::Show(Kind::Rewarded);
}
void MediationAdapter::ShowSkipped(const Callback<>& goOn) {
    if (!IsReady(Kind::Interstitial)) return goOn();
    _goOn = goOn;
    Advertisements::Show(Kind::Interstitial);
}

// Whoever waits is taken out before he is told: he may load a scene, or ask for the next one.
void MediationAdapter::Hear(Kind kind, Advertisements::Event event) {
    using enum Advertisements::Event;
    const bool isOver = event == Hidden || event == DisplayFailed;
    // The place is filled again before anybody is told, so whoever asks for the next one from his
    // callback finds it already requested.
    if (isOver || event == LoadFailed) Load(kind);
    // Taken out on the first report, so a repeated one finds nothing left to pay.
    if (event == Rewarded) Guard("what an advertisement was watched for", std::exchange(_success, {}));
    if (kind == Kind::Rewarded && isOver) std::exchange(_end, {})();
    // Goes on at Displayed, while the advertisement covers the screen; the Hidden that follows
    // finds _goOn already taken. If it can't be displayed, DisplayFailed does the same.
    if (kind == Kind::Interstitial && (isOver || event == Displayed)) std::exchange(_goOn, {})();
}

void MediationAdapter::TellRevenue(const Advertisements::Payment& payment) {
    AnalyticsManager::Event("ad_impression",
        {{"ad_platform", "mediation"}, {"ad_source", payment.network}, {"ad_unit_name", payment.unit},
            {"ad_format", payment.format}, {"value", payment.dollars}, {"currency", "USD"}});
}
