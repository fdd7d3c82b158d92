#pragma once
#include "ArmorItem.h"
#include "ArmorSet.h"
#include "Events.h"
#include "SingletonComponent.h"

// All armor that there is, and what the player wears of it.
class ArmorController : public SingletonComponent<ArmorController> {
public:
    ArmorController() { Persistent = true; }

    Routine Init();                  // reads the tables, then what the player owns and wears
    void Wear(const ArmorSet& set);  // as the server says

    const ArmorSet& curSet() const { return _curSet; }  // worn
    bool IsCurrentSetEmpty() const { return _curSet == ArmorSet(); }
    std::vector<ArmorItem> GetEquippedItems() const;

    // What the player changes is worn at once, and the server told;
    // in battle it waits for ApplyNewSet, when he comes back to life.
    void EquipArmor(const ArmorItem& item);
    void UnEquipArmor(ArmorSlot slot);
    bool ArmorChanged() const { return _armorChanged; }  // something waits
    void ApplyNewSet();
    void BeginBattle();

    // Puts on what was picked up in battle, for this battle only. CalculateArmorBonus must follow.
    void EquipArmorNow(const ArmorItem& item);
    // Sets, from what is worn, how much armor and health the player
    // can have, and how fast he runs and how high he jumps. Heals him.
    void CalculateArmorBonus();
    static void ChangeCurrentPlayerArmor(float fraction);
    float speedCoeff = 1, jumpCoeff = 0.8f;
    static inline HandlerList<> onWorn;  // what he wears counts anew: its special abilities begin

    static const std::vector<ArmorItem>& AllArmor() { return _allArmor; }  // also what is only found on the island
    static const ArmorItem* Find(const std::string& key);
    static int GetArmorLevel(const std::string& key) { return ArmorItem(key).Level(); }
    static std::string BonusLocalizationKey(ArmorItem::Bonus bonus) { return ArmorItem::KeyOf(bonus); }

    static void LoadArmorList();  // from the tables

private:
    static inline std::vector<ArmorItem> _allArmor;
    BEGINS_ANEW(_allArmor)

    ArmorSet _curSet, _newSet;
    bool _armorChanged = false;

    void Begin() override;
    void TakeLoaded(const ArmorSet& set);
    void UpdateArmor(const std::string& key);  // after an upgrade
    void PutOn(const ArmorItem& item);
    void WearNewSet();
    void WearNewSetWhenAllowed();

    DESCRIBE(ArmorController, (SingletonComponent<ArmorController>), ())
};
