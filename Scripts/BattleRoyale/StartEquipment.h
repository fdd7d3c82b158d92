#pragma once
#include "Engine/Engine.h"
#include "WeaponData.h"

// Everybody comes to the island with a hatchet, and finds or crafts the rest. What the player had chosen for himself is his again when the
// match's scene goes, whatever ended it.
class StartEquipment : public Component {
public:
    static constexpr const char* START_WEAPON = "BR_Weapon_82";

private:
    std::array<std::string, WeaponData::SLOTS_COUNT> _own;
    int _ownSlot = 0;

    void OnCreated() override;
    void OnDestroyed() override;

    DESCRIBE(StartEquipment, (Component), ())
};
