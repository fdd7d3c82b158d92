#pragma once
#include "PerkList.h"

// The special ability of a set of armor. It works for whoever
// wears some pieces of the set, and is stronger when he wears all.
class ArmorPerk : public Perk {
public:
    explicit ArmorPerk(Type type = Type::None);
    static ArmorPerk& Get(Type type) { return PerkList<ArmorPerk>::Get(type); }
    static ArmorPerk& GetBySetName(const std::string& set) { return PerkList<ArmorPerk>::Of(set); }
    static std::vector<std::unique_ptr<ArmorPerk>> MakeAll();

    static void ArmWorn();  // those of what the player wears now, and no others

    // By how much those that he wears multiply what their kind is about, such as the damage of blades.
    static float GetCoef(Type type);
    static void TellOf(Type type);                              // when one that he wears has just made a difference
    static float GetFullDamageCoef(const std::string& weapon);  // what this weapon does to him

    // Says also how strong it is with enough pieces of this set, and with all.
    std::string GetLocalizedText(const std::string& set) const;

protected:
    float GetValue() const;  // percent: as strong as what he wears makes it

    virtual float GetOwnCoef() const { return 1 + GetValue() / 100; }
    virtual float GetDamageCoef(const std::string& /*weapon*/) const { return 1; }
    virtual void OnKill() {}  // by the player, with whatever
    virtual void OnGetDamage() {}
    virtual void OnPlayerDeath() {}
    virtual void OnArmorChanged() {}

private:
    static std::vector<ArmorPerk*> Worn();  // two sets may have the same one
};
