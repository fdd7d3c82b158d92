#pragma once
#include "ArmorSet.h"
#include "SingletonComponent.h"

// All armor that there is, and what the player wears of it.
class ArmorController : public SingletonComponent<ArmorController> {
public:
    ArmorController() { Persistent = true; }

    Routine Init();  // reads the tables, then what the player owns and wears

    const ArmorSet& curSet() const { return _curSet; }
    std::vector<ArmorItem> GetEquippedItems() const;
    // Puts the piece on, and tells the server.
    void EquipArmor(const ArmorItem& item);

    static const std::vector<ArmorItem>& AllArmor();  // of the current mode
    static const ArmorItem* Find(const std::string& key);
    static int GetArmorLevel(const std::string& key);  // 0 when it is not owned
    static std::string BonusLocalizationKey(ArmorItem::Bonus bonus);

private:
    static void LoadArmorList();
    static inline std::vector<ArmorItem> _allArmor, _royaleArmor;
    ArmorSet _curSet;

    DESCRIBE(ArmorController, (SingletonComponent<ArmorController>), ())
};
