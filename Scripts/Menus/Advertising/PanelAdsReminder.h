#pragma once
#include "MenuBase.h"

// Stands between the end of a match and the way on, while an advertisement could still raise the reward. Its parameter
// says what the player was about to do; who declines goes on with that.
class PanelAdsReminder : public MenuBase {
public:
    enum class CloseAction { RESTART, QUIT };

    void OnShowAdsClick();
    void Close() override;

private:
    DESCRIBE(PanelAdsReminder, (MenuBase), (OnShowAdsClick))
};
DESCRIBE_ENUM(PanelAdsReminder::CloseAction, (RESTART, QUIT))
