#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Sprite.h"

struct Price;

// The level in the garage, with a bar for the way to the next
// one. It is here that a player who has enough experience rises.
class ExpController : public Component {
public:
    static inline Ref<ExpController> Instance;

    void RefreshLevel();
    // New levels wait, also over scenes, until the window that pays
    // them is on the screen. Who leaves before that has lost nothing.
    static bool IsLevelUpWaiting() { return _lastPaid.has_value(); }
    static void KeepLevelUp(int lastPaid) { _lastPaid = std::min(lastPaid, _lastPaid.value_or(lastPaid)); }
    static void TryShowLevelUp();
    // The last one that was paid, if others wait.
    static std::optional<int> TakeLevelUp() { return std::exchange(_lastPaid, {}); }

private:
    static inline std::optional<int> _lastPaid;
    BEGINS_ANEW(_lastPaid)
    Ref<Label> levelLabel, wayLabel;  // the second one may be absent: "620/1000"
    Ref<Sprite> progressSprite;
    float _maxWidthLine = 90;

    void OnCreated() override;
    void RefreshWhenLoaded();
    void OnCurrencyChange(const Price& change);
    static void Rise();
    static void FitExperience();
    void SetWidth(float progress);

    DESCRIBE(ExpController, (Component), (RefreshLevel, IsLevelUpWaiting, TryShowLevelUp),
        (levelLabel, wayLabel, progressSprite, _maxWidthLine))
};
