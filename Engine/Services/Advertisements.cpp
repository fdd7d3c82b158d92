/*
 * Reports the events of an advertisement without showing one. Load marks a kind as loaded, Show
 * uses the mark up, and the settings choose which events follow. The banner goes its own way, as a
 * copied object that survives scene loads.
 */
#include "Advertisements.h"

#include "Engine/Content/Templates.h"
#include "Engine/Interface/Widget.h"
#include "Engine/Program/Setting.h"
#include "Engine/Time/Frame.h"

enum class AdsEnd { Watched, Left, Clicked, Broken };
DESCRIBE_ENUM(AdsEnd, (Watched, Left, Clicked, Broken))

static const Setting<bool> forSale("AdsForSale", true);
static const Setting<AdsEnd> end("AdsEnd", AdsEnd::Watched);

void Advertisements::Start() {
    Frame::Later([] { onStarted(); });
}

void Advertisements::Load(Kind kind, const std::string& unit) {
    Frame::Later([=] {
        _units[size_t(kind)] = unit;
        _loaded[size_t(kind)] = forSale;
        onEvent(kind, forSale ? Event::Loaded : Event::LoadFailed);
    });
}

bool Advertisements::IsReady(Kind kind) { return forSale && _loaded[size_t(kind)]; }
void Advertisements::Show(Kind kind) {
    // The mark is taken at once, so a second Show before the next Load brings no events.
    if (!std::exchange(_loaded[size_t(kind)], false)) return;
    Frame::Later([=] {
        if (end == AdsEnd::Broken) return onEvent(kind, Event::DisplayFailed);
        onEvent(kind, Event::Displayed);
        onPaid({"none", _units[size_t(kind)], kind == Kind::Rewarded ? "REWARDED" : "INTER", 0});
        if (end == AdsEnd::Clicked) onEvent(kind, Event::Clicked);
        // With Watched a rewarded one tells Displayed, a payment of 0, Rewarded, Hidden; with
        // Left, Rewarded is missing.
        if (kind == Kind::Rewarded && end != AdsEnd::Left) onEvent(kind, Event::Rewarded);
        onEvent(kind, Event::Hidden);
    });
}

void Advertisements::LoadBanner(const std::string&, float width, const Color&) {
    _hasBanner = forSale;
    _bannerWidth = width;
}
void Advertisements::ShowBanner(bool shown) {
    shown = shown && _hasBanner;
    // Showing twice makes no second copy, and hiding twice destroys nothing. Without a loaded
    // banner it counts as hidden.
    if (std::exchange(_isBannerShown, shown) == shown) return;
    if (!shown) return _banner->Destroy();
    _banner = Copy("Interface/banner");
    _banner->SurviveSceneLoads();
    _banner->Child("strip")->Get<Widget>()->SetWidth(Length::Fixed(_bannerWidth));
}
