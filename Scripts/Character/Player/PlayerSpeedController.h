/*
 * Holds the running speed of the player's own character as one value, which starts at
 * SPEED_DEFAULT and is changed by modifiers filed under the names of SpeedMods. The one for the
 * server is set on construction, so it already counts when GetPlayerSpeed is first asked.
 */
#pragma once
#include "CharacterModifier.h"
#include "ConfigurationValues.h"

enum class SpeedMods {
    ARMOR,
    MELEE,
    JELASTIC,  // of the server's configuration
    WALK,
    FREEZE,
    DRONE_PARASHUTE,
    SCOPE,
    GUN_PERK_SPRINTER,
    GUN_PERK_BERSERK,
    ARMOR_PERK_FAST_OR_DEAD,
    DAMAGE_EFFECT_POISON
};
// Repeats the names of the enum above: a new modifier has to be entered in both.
DESCRIBE_ENUM(SpeedMods,
    (ARMOR, MELEE, JELASTIC, WALK, FREEZE, DRONE_PARASHUTE, SCOPE, GUN_PERK_SPRINTER, GUN_PERK_BERSERK,
        ARMOR_PERK_FAST_OR_DEAD, DAMAGE_EFFECT_POISON))

// How fast the player's own character runs, in meters a second.
class PlayerSpeedController : public CharacterModifier<PlayerSpeedController, SpeedMods> {
public:
    static constexpr float SPEED_DEFAULT = 6;
    static constexpr std::initializer_list<const char*> OfLife{
        "MELEE", "SCOPE", "GUN_PERK", "DRONE_PARASHUTE", "DAMAGE_EFFECT_POISON", "ARMOR_PERK"};

    static float GetPlayerSpeed() { return Instance()._value.Value(); }

private:
    friend class Singleton<PlayerSpeedController>;
    PlayerSpeedController() : CharacterModifier(SPEED_DEFAULT) {
        const float ofServer = ConfigurationValues::GetValue<float>("CharacterSpeedCoeff");
        if (ofServer <= 0)
            Log::Warning("The configuration has no CharacterSpeedCoeff: players run at their usual speed");
        // A coefficient of 1.2 is taken as it is; 0 or less becomes 1, which changes nothing.
        _value.SetMultiplier("JELASTIC", ofServer > 0 ? ofServer : 1);
    }
};
