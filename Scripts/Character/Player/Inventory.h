#pragma once
#include "Engine/Engine.h"
#include "WeaponData.h"

// What the player has with him in a battle, on its screen. Weapons that
// he equips in a menu meanwhile wait here until he comes back to life.
class Inventory : public Component {
public:
    static inline Ref<Inventory> Instance;
    static constexpr HandlerList<>& onUpdateSlots = WeaponData::onChanged;  // their contents have changed
    static void UpdateData() { onUpdateSlots(); }

    static void AddToEquipInBattle(const std::string& weapon);  // in place of another one for the same slot
    static void RemoveFromEquipInBattle(const std::string& weapon);
    static bool IsEquipped(const std::string& weapon);
    static bool IsSlotEquipped(int slot);  // from 0
    void ApplyEquippedWeapons();

private:
    std::vector<std::string> _equippedInBattleGuns;

    void OnCreated() override;

    DESCRIBE(Inventory, (Component), (ApplyEquippedWeapons))
};
