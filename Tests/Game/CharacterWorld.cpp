/*
 * Builds the small world in which the character is tested: weapons, settings and an offline battle
 * first, then the floor and the player, so that he finds the rest in place when he is born.
 */
#include "CharacterWorld.h"

#include "Battle.h"
#include "Engine/Rooms/Relay.h"
#include "GameMode.h"
#include "Life.h"
#include "WeaponTables.h"

CharacterWorld::CharacterWorld() {
    LoadWeapons({
        {"Weapon_0", "knife"},
        {"Weapon_23", "rifle", "ItemID=23 Damage=10,12"},
        {"Weapon_24", "rifle", "scope=1.5"},
        {"Weapon_25", "rifle", "burst=3 voice=heavy AmmoClip=2 AmmoMax=9 AmmoAtStart=2"},
        {"Weapon_30", "shotgun"},
        {"Weapon_37", "crossbow"},
        {"Weapon_40", "launcher"},
        {"Weapon_42", "flamethrower"},
        {"Weapon_260", "grenade", "table=PlayerGuns Rapid=0.5 AmmoMax=9 AmmoAtStart=9"},
        {"Weapon_267", "grenade"},
    });
    ConfigLoader::ConfigData = {
        {"StartXPAndroid", "100"},
        {"CharacterSpeedCoeff", "1.1"},
        {"DamageHeadshotMod_Android", "2"},
        {"DamageAreaMod_Android", "1"},
        {"HitChanceAtBigDistanceAndroid", "0"},
    };
    Battle::Begin(GameMode::Arena);
    Relay::SetOffline(true);
    // The damage of 1000 that tests deal is far beyond this.
    Life::Mine().mostHealth = 100;
    // 1 thick with its middle at -0.5, so its top is at y = 0.
    MakeSolid("Floor", {0, -0.5f, 0}, {100, 1, 100});
    me = Copy("Player")->Get<PlayerManager_2>();
    me->Rebirth(true);
    // After the rebirth, so that wherever that put him, he starts at the origin.
    me->Object()->SetPosition({});
    Run(0.1);
}
