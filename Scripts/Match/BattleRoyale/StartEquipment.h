#pragma once
#include "Engine/Engine.h"
#include "WeaponData.h"

// In modes to which one brings nothing, everybody comes with a hatchet, and finds or crafts the rest. His own weapons,
// grenades and medkits the player has again when the match's scene goes, whatever ended it, and in his hand what he had
// there before.
class StartEquipment : public Component {
public:
    static constexpr const char* START_WEAPON = "BR_Weapon_82";

private:
    std::array<std::string, WeaponData::SLOTS_COUNT> _own;  // that he left behind
    int _inHand = 0;                                        // the slot of the one that he had there

    void OnCreated() override;
    void OnDestroyed() override;

    DESCRIBE(StartEquipment, (Component), ())
};
