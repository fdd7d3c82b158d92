#pragma once
#include <deque>

#include "Engine/Interface/Interface.h"
#include "KillingInfo.h"

// Tells what the player's last kill was, one banner after the other; a
// common one is small. When others wait, each stays only for a moment.
class KillBanner : public Component {
    Ref<SceneObject> _banner;
    Ref<Sprite> _icon;
    Ref<Label> _text, _labelEXP;  // what it was, and the experience for it
    std::deque<KillingInfo::KillingMessage> _killingMessages;
    Routine _routineKiller;

    void OnCreated() override;
    void OnDeactivated() override;
    void ShowKillInfo(const KillingInfo::KillingMessage& message);
    Routine ShowAnimation();
    void Write(const KillingInfo::KillingMessage& message) const;

    DESCRIBE(KillBanner, (Component), (), (_banner, _icon, _text, _labelEXP))
};
