#pragma once
#include "Dal/Marrow/Legacy/Inventory.h"
#include "Engine/Events/HandlerList.h"
#include "Singleton.h"

enum class CONSUMABLE_TYPE { Grenades, Health };
DESCRIBE_ENUM(CONSUMABLE_TYPE, (Grenades, Health))

// Grenades and health packs that the player carries. They last as long as the game runs.
class UserConsumables : public Singleton<UserConsumables> {
public:
    using UserConsumable = Marrow::Legacy::Consumables::UserConsumable;
    HandlerList<int> onAddItem;  // told of its id

    void SetItem(int id, int amount, int level);
    void AddItem(int id, int amount, int level);  // one that is there keeps its level
    void SpendItem(int id, int spendAmount);

    const UserConsumable* Get(int id) const;
    int GetAmount(int id) const;
    bool Has(int id) const { return GetAmount(id) > 0; }
    const UserConsumable* GetByType(CONSUMABLE_TYPE type) const;    // the one that is equipped
    const UserConsumable* GetNotEmpty(CONSUMABLE_TYPE type) const;  // the first one that is left

    static std::string GetConsumableKey(const std::string& itemId);  // of an item of the shop; empty when there is none
    void ResetBattleRoyal();                                         // what was found in a match stays there

private:
    UserConsumable* Find(int id);
    std::vector<UserConsumable> _owned;
};

// Which of them lie on the buttons of the battle: one of each type.
class UserConsumableData : public Singleton<UserConsumableData> {
public:
    HandlerList<> onEquipItemUpdated;

    void Equip(int id);
    void UnEquip(int id);
    bool IsEquipped(int id) const;
    void ResetBattleRoyal() { _used.clear(); }

    static std::string KeyOf(int id);  // in the game's tables
    static bool IsOfType(int id, CONSUMABLE_TYPE type);

private:
    std::vector<int> _used;
};
