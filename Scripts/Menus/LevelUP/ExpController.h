#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Sprite.h"

// The level in the garage, with a bar for the way to the next one. It is here that a player who has enough experience rises.
class ExpController : public Component {
public:
    static inline Ref<ExpController> Instance;

    void RefreshLevel();
    // The window of a new level, with its reward, waits until somebody has time for it, also over scenes.
    static bool IsLevelUpWaiting() { return _isNeedShowLevelUpPanel; }
    static void KeepLevelUp() { _isNeedShowLevelUpPanel = true; }
    static void TryShowLevelUp();

private:
    static inline bool _isNeedShowLevelUpPanel = false;
    BEGINS_ANEW(_isNeedShowLevelUpPanel)
    Ref<Label> levelLabel, wayLabel;  // the second one may be absent: "620/1000"
    Ref<Sprite> progressSprite;
    float _maxWidthLine = 90;

    void OnCreated() override;
    static void Rise();
    static void FitExperience();
    void SetWidth(float progress);

    DESCRIBE(ExpController, (Component), (RefreshLevel, IsLevelUpWaiting, TryShowLevelUp), (levelLabel, wayLabel, progressSprite, _maxWidthLine))
};
