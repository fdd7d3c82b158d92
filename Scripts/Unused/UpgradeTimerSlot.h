#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"
#include "Engine/Text/DateTime.h"

// The countdown of an upgrade that takes its time, and what it costs to
// have it at once. A running one is kept as "any_05.03.2024 10:00:00".
class UpgradeTimerSlot : public Component {
public:
    enum class Type { Slot, Upgrade };

    Type type = Type::Slot;   // only an upgrade can be finished at once
    std::string timeUpgrade;  // what stands there while none is running
    int priceInt = 0;

    void Init(const std::string& name);
    void Stop();

private:
    Ref<SceneObject> upgradeButton, timerButton;
    Ref<Label> timer, priceForceCoins;
    DateTime _stopTime;

    void OnFrame() override;
    void ShowRunning(bool running);

    DESCRIBE(UpgradeTimerSlot, (Component), (type, timeUpgrade, priceInt, Init, Stop),
        (upgradeButton, timerButton, timer, priceForceCoins))
};
DESCRIBE_ENUM(UpgradeTimerSlot::Type, (Slot, Upgrade))
