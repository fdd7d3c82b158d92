#pragma once
#include "Engine/Describe/Describe.h"

// The special abilities of weapons and sets of armor, by the numbers
// that the column Perk of their tables has. Perk says what they do.
enum class PerkType : int16_t {
    None,
    // Of weapons
    Collector,
    Poison,
    Burner,
    Sprinter,
    SmartReload,
    Survivor,
    RiseReload,
    ExplosionAmmo,
    Rage,
    Camper,
    Marksman,
    LastBullet,
    Trickster,
    SaveBullet,
    Berserk,
    TasteVictory,
    Hunter,
    SurpriseAmmo,
    ReserveAmmo,
    Vampire,
    // Of armor
    Regeneration = 100,
    BattlePatches,
    SurpriseArmor,
    VulkanEdge,
    Pyrotech,
    FastOrDead,
    Healer,
    ForTheArmor,
    Ricochet,
    DareDevil,
    FastEye,
    Kleptoman,
    Grenader
};
DESCRIBE_ENUM(PerkType,
    (None, Collector, Poison, Burner, Sprinter, SmartReload, Survivor, RiseReload, ExplosionAmmo, Rage, Camper,
        Marksman, LastBullet, Trickster, SaveBullet, Berserk, TasteVictory, Hunter, SurpriseAmmo, ReserveAmmo, Vampire,
        Regeneration, BattlePatches, SurpriseArmor, VulkanEdge, Pyrotech, FastOrDead, Healer, ForTheArmor, Ricochet,
        DareDevil, FastEye, Kleptoman, Grenader))
