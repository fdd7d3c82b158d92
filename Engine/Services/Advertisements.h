#pragma once
#include <array>

#include "Engine/Describe/Describe.h"
#include "Engine/Events/HandlerList.h"
#include "Engine/Maths/Color.h"

// The service that fetches advertisements and shows them over the game. Of each kind it has at most one at a time: it
// is loaded, shown, and gone. What happens is told in later frames. Nobody sells any here, so that nothing is seen of
// them: each is over at once. --set AdsForSale=0: there never is one;
// --set AdsEnd=Left: they are closed too early, Clicked: they are clicked on, Broken: they can't be shown.
class Advertisements {
public:
    enum class Kind { Rewarded, Interstitial };  // watched to the end for a reward; between two screens
    enum class Event { Loaded, LoadFailed, Displayed, DisplayFailed, Clicked, Rewarded, Hidden };
    struct Payment {
        std::string network, unit, format;
        double dollars = 0;
    };
    static inline HandlerList<Kind, Event> onEvent;
    static inline HandlerList<const Payment&> onPaid;  // somebody has paid for what was just seen

    static void Start();
    static inline HandlerList<> onStarted;

    static void Load(Kind kind, const std::string& unit);  // the number under which the game sells this place
    static bool IsReady(Kind kind);
    static void Show(Kind kind);

    // A strip at the top, in the middle, over everything else and in all scenes. The width is in units; what the
    // advertisement in it doesn't fill has the color. Here it only says that it is one.
    static void LoadBanner(const std::string& unit, float width, const Color& background);
    static void ShowBanner(bool shown);
    static bool IsBannerShown() { return _isBannerShown; }

private:
    static inline std::array<std::string, 2> _units;
    static inline std::array<bool, 2> _loaded{};
    static inline bool _hasBanner = false, _isBannerShown = false;
    static inline float _bannerWidth = 0;
    static inline Ref<SceneObject> _banner;
    BEGINS_ANEW(_units, _loaded, _hasBanner, _isBannerShown, _bannerWidth)
};
DESCRIBE_ENUM(Advertisements::Kind, (Rewarded, Interstitial))
DESCRIBE_ENUM(Advertisements::Event, (Loaded, LoadFailed, Displayed, DisplayFailed, Clicked, Rewarded, Hidden))
