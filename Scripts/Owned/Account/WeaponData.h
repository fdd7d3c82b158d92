#pragma once
#include <array>
#include <string>
#include <vector>

#include "Dal/DAL/Api/WeaponsAPI.h"
#include "Engine/Events/HandlerList.h"
#include "ServerCopy.h"
#include "Singleton.h"

// What the player has with him: one weapon for each kind, "None" where there is none. What he has chosen for himself
// the server keeps; what he finds in a battle is only here.
class WeaponData : public Singleton<WeaponData> {
public:
    static constexpr int SLOTS_COUNT = 5;  // pistol, knife, machine gun, rifle, heavy
    static constexpr const char* None = "None";

    std::array<std::string, SLOTS_COUNT> currentWeapons{None, None, None, None, None};
    int LastSlot = 0;    // equipped or taken last
    std::string InHand;  // of his character: also a grenade, or what he builds with

    static inline HandlerList<int> onSelect;     // he takes the weapon of a slot into his hand, from 0
    static inline HandlerList<> onChanged;       // he has other things with him in a battle
    static inline HandlerList<> onToolReplaced;  // in his hand, by a weapon that he has found

    void SetEmptyInventory() { currentWeapons.fill(None); }
    void FillWithFreeWeapons();  // where a slot is empty
    void TakeOwn();              // that he has chosen, or that everybody has
    void ClearWeapon(int slot);
    void TakeSlot(int slot);  // into his hand
    // The one that he has chosen himself: each match and each life begins with it.
    int ChosenSlot() const { return _chosen.value_or(LastSlot); }
    static void Equip(const std::string& key);  // for now
    // For good. On the island he has it only when he is back.
    static void Choose(const std::string& key);
    static bool IsSlotEmpty(int slot);
    // When this weapon is empty, the next lighter one that he has is chosen: heavy, rifle, machine gun, pistol, knife.
    // After a grenade it is the one from before.
    static void CheckAutoChangeWeapon(const std::string& key);

    std::vector<std::string> GetAllActiveWeapons() const;  // without grenades
    // The slot of a weapon, from its table; -1 when it has none.
    static int SlotOf(const std::string& key);
    // One strikes or builds with it, and it takes no rounds.
    static bool IsTool(const std::string& key) { return SlotOf(key) == 1; }
    static bool IsGrenade(const std::string& key);

private:
    using Used = DAL::Legacy::WeaponsAPI::Used;
    static constexpr std::optional<int16_t> Used::*Places[SLOTS_COUNT] = {
        &Used::PistolId, &Used::KnifeId, &Used::AutomaticId, &Used::RifleId, &Used::HeavyId};
    Used _own;
    std::optional<int> _chosen;  // while he has another one in his hand because it was empty
    void BeginWith(int slot);    // whatever was empty before
    static Routine LoadOwn();
    static ServerCopy _copy;
};
