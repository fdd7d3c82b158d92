#pragma once
#include "Engine/Engine.h"

class PlayerManager_2;
class Weapon;
enum class GunType;

// What makes a weapon the one that it is. How it looks, sounds and fights stands
// in the template of its model; how well it does stands in the tables under its
// key, which is also the name of its object. All others read this, only it writes.
class WeaponController : public Component {
public:
    // --- From the tables, for the level that its owner has
    float AttackDistance = 0;                         // meters
    float SpreadFactor = 0, SpreadFactorInScope = 0;  // in units of a screen 720 high
    float FireRate = 0;                               // seconds from shot to shot
    float Damage = 0;
    float ReloadTime = 0;
    float Blast = 0;                // meters around what bursts
    int ClipSize = 0, AmmoMax = 0;  // in the weapon, in the pocket; AmmoMax -1: it takes no rounds

    // --- The same at all levels
    GunType CurrentGunType{};
    int NumberShots = 1;    // of one pull
    int Pellets = 1;        // of one shot
    float ScopeFactor = 1;  // how much nearer things are in its scope
    bool IsScopeAvailable = false, IsSniperScope = false;
    float ThrowPower = 6;                         // of what flies: its speed
    float Kick = 0;                               // degrees that its muzzle jumps
    float TimeToDamage = 0, RadiusDamage = 0.5f;  // of what is swung: seconds until it hits, and how wide

    // --- From the template
    const Sound* ShootSound = nullptr;
    float echo = 0;                                                    // how loudly a place answers its shots
    std::string handling = "weapons/handling";                         // the folder of what one hears as it is loaded
    std::string flash, shell, tracer = "tracer";                       // effects; empty: none
    Vector3 WeaponPosInScope{-0.11f, 0.04f, -0.1f}, WeaponRotInScope;  // where it goes while one looks through it
    float TimeToSpawnWhizzbang = 0;                                    // seconds until what is thrown flies
    bool NeedAmmoDisplay = true;
    bool AreaDamage = false;  // of what is swung: it strikes all who stand near, not only one

    const std::string& WeaponName() const { return Object()->Name(); }
    const Ref<Weapon>& MyWeaponLogic() const { return _logic; }

    // Wakes the logic that its template names, or refreshes it. Called whenever a character takes it.
    void InitWeaponLogic(const Ref<PlayerManager_2>& player);
    void LoadParamsByUpgrade(int line);  // of the tables, from 0
    void ReloadAllParams();              // with what its owner has reached by now
    void Refill();                       // as one begins a life with it

private:
    Ref<Weapon> _logic;
    bool _ammoGetted = false;

    void CatchString(const std::string& word);

    DESCRIBE(WeaponController, (Component),
        (AttackDistance, SpreadFactor, FireRate, Damage, ClipSize, AmmoMax, WeaponName),
        (ShootSound, echo, handling, flash, shell, tracer, WeaponPosInScope, WeaponRotInScope, TimeToSpawnWhizzbang,
            NeedAmmoDisplay, AreaDamage))
};

// Makes weapons by their keys.
class WeaponTemplatesLoader {
public:
    // Under an object, at its place. None, with a line in the log, when the tables or the art don't know it.
    static Ref<SceneObject> SpawnWeaponTemplate(const std::string& nameOf, const Ref<SceneObject>& where);
};
