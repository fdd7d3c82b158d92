/*
 * Keeps one shared factor for the player's damage, read through GetAttackCoef and fed by the
 * modifiers that AttackMods names.
 */
#pragma once
#include "CharacterModifier.h"

enum class AttackMods {
    GUN_PERK_RISE_RELOAD,
    ARMOR_PERK_FOR_THE_ARMOR,
    GUN_PERK_TASTE_VICTORY,
    GUN_PERK_SURVIVOR,
    GUN_PERK_MARKSMAN,
    GUN_PERK_LAST_BULLET,
    GUN_PERK_BERSERK,
    GUN_PERK_CAMPER,
    GUN_PERK_RAGE
};
// A new modifier has to be entered here as well as in the enum.
DESCRIBE_ENUM(AttackMods,
    (GUN_PERK_RISE_RELOAD, ARMOR_PERK_FOR_THE_ARMOR, GUN_PERK_TASTE_VICTORY, GUN_PERK_SURVIVOR, GUN_PERK_MARKSMAN,
        GUN_PERK_LAST_BULLET, GUN_PERK_BERSERK, GUN_PERK_CAMPER, GUN_PERK_RAGE))

// By how much the damage that the player does is multiplied.
class PlayerAttackController : public CharacterModifier<PlayerAttackController, AttackMods> {
public:
    // Each name in AttackMods begins with one of these two.
    static constexpr std::initializer_list<const char*> OfLife{"GUN_PERK", "ARMOR_PERK"};

    static float GetAttackCoef() { return Instance()._value.Value(); }

private:
    // The constructor is private, so Singleton needs this to create the one instance.
    friend class Singleton<PlayerAttackController>;
    PlayerAttackController() : CharacterModifier(1) {}
};
