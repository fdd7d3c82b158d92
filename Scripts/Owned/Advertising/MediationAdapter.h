#pragma once
#include "Engine/Events/Callback.h"
#include "Engine/Services/Advertisements.h"
#include "Singleton.h"

// The places that the game sells for advertisements. From its first
// use on one is ready or on its way in each of them at any time.
class MediationAdapter : public Singleton<MediationAdapter> {
public:
    using Kind = Advertisements::Kind;

    MediationAdapter();
    bool IsReady(Kind kind) const { return Advertisements::IsReady(kind); }
    // The end is told once, after the success: it was watched, or left early, or couldn't be shown.
    void ShowRewarded(const Callback<>& success, const Callback<>& end);
    // Goes on once, as soon as it covers the screen, or when it can't be shown.
    void ShowSkipped(const Callback<>& goOn);
    static void ShowBanner() { Advertisements::ShowBanner(true); }
    static void HideBanner() { Advertisements::ShowBanner(false); }

private:
    Callback<> _success, _end, _goOn;

    static void LoadAll();
    static void Load(Kind kind);
    void Hear(Kind kind, Advertisements::Event event);
    static void TellRevenue(const Advertisements::Payment& payment);
};
