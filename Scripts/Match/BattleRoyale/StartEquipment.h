#pragma once
#include "Engine/Engine.h"

// In modes to which one brings nothing, everybody comes with a hatchet, and finds or crafts the rest. His own weapons,
// grenades and medkits the player has again when the match's scene goes, whatever ended it.
class StartEquipment : public Component {
public:
    static constexpr const char* START_WEAPON = "BR_Weapon_82";

private:
    void OnCreated() override;
    void OnDestroyed() override;

    DESCRIBE(StartEquipment, (Component), ())
};
