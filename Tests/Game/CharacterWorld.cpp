#include "CharacterWorld.h"

#include "Battle.h"
#include "Engine/Rooms/Relay.h"
#include "GameMode.h"
#include "Life.h"

CharacterWorld::CharacterWorld() {
    GameData::Load(R"({"PlayerGuns":{
        "Weapon_23":{"ItemID":"23","Slot":"3","Damage":"10\n12","Distance":"20","Spread":"0","Rapid":"0.1","AmmoClip":"5","AmmoMax":"60","AmmoAtStart":"12","model":"rifle","kind":"Gun","reload":"1"},
        "Weapon_30":{"Slot":"4","Damage":"3","Distance":"20","Spread":"0","Rapid":"0.5","AmmoClip":"6","AmmoMax":"24","AmmoAtStart":"18","model":"shotgun","kind":"Shotgun","pellets":"8","reload":"1"},
        "Weapon_25":{"Slot":"3","Damage":"10","Distance":"20","Spread":"0","Rapid":"0.1","AmmoClip":"2","AmmoMax":"9","AmmoAtStart":"2","model":"rifle","kind":"Gun","burst":"3","reload":"1","voice":"heavy"},
        "Weapon_0":{"Slot":"2","Damage":"40","Distance":"2","Rapid":"0.5","AmmoMax":"-1","AmmoClip":"-1","model":"knife","kind":"Melee","strike":"0.1","reach":"2"},
        "Weapon_40":{"Slot":"5","Damage":"90","Distance":"50","Spread":"0","Rapid":"0.5","AmmoClip":"1","AmmoMax":"8","AmmoAtStart":"5","AreaDamage":"1","model":"launcher","kind":"RocketLauncher","projectile":"Rocket","throw":"8","blast":"4","LifeTime":"4"},
        "Weapon_24":{"Slot":"3","Damage":"10","Distance":"20","AmmoClip":"5","AmmoMax":"9","AmmoAtStart":"5","model":"rifle","kind":"Gun","reload":"1","scope":"1.5"},
        "Weapon_37":{"Slot":"4","Damage":"50","Distance":"40","Rapid":"0.3","AmmoClip":"1","AmmoMax":"9","AmmoAtStart":"9","model":"crossbow","kind":"Bow","projectile":"Arrow","throw":"20"},
        "Weapon_42":{"Slot":"5","Damage":"10","Distance":"3","Rapid":"0.1","AmmoClip":"60","AmmoMax":"60","AmmoAtStart":"60","AreaDamage":"1","model":"flamethrower","kind":"Flamethrower","pain":"burn"},
        "Weapon_267":{"Slot":"5","AreaDamage":"1"},
        "Weapon_260":{"Slot":"5","Damage":"50","Rapid":"0.5","AmmoClip":"1","AmmoMax":"9","AmmoAtStart":"9","AreaDamage":"1","LifeTime":"3","model":"grenade","kind":"Grenade","projectile":"Grenade","throw":"3","blast":"3"}},
        "Suits":{"Suits0":{"Name":"drifter"}}})");
    ConfigLoader::ConfigData = {
        {"StartXPAndroid", "100"},
        {"CharacterSpeedCoeff", "1.1"},
        {"DamageHeadshotMod_Android", "2"},
        {"DamageAreaMod_Android", "1"},
        {"HitChanceAtBigDistanceAndroid", "0"},
    };
    Battle::Begin(GameMode::Arena);
    Relay::SetOffline(true);
    Life::Mine().mostHealth = 100;
    MakeSolid("Floor", {0, -0.5f, 0}, {100, 1, 100});
    me = Copy("Player")->Get<PlayerManager_2>();
    me->Rebirth(true);
    me->Object()->SetPosition({});
    Run(0.1);
}
