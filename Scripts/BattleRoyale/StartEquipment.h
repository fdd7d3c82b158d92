#pragma once
#include "Engine/Engine.h"
#include "WeaponData.h"

// What everybody has on the island: a hatchet, and from the landing on a rifle, as long as nothing lies there to be found. What the player
// had chosen for himself is his again when the match's scene goes, whatever ended it.
class StartEquipment : public Component {
public:
    static constexpr const char* START_WEAPON = "BR_Weapon_82";

private:
    std::array<std::string, WeaponData::SLOTS_COUNT> _own;
    int _ownSlot = 0;

    void OnCreated() override;
    void OnDestroyed() override;
    void GiveRifle();

    DESCRIBE(StartEquipment, (Component), ())
};
