/*
 * Builds the game's weapon tables as JSON from short lists of words, so that a test need only name
 * what matters to it. LoadWeapons joins the defaults, the usual words for the chosen likeness and
 * the test's own words, in this order, and the later word wins. The items are then gathered by
 * table and loaded together with the other tables.
 */
#include "WeaponTables.h"

#include <gtest/gtest.h>

#include <map>
#include <sstream>

#include "Engine/Data/GameData.h"
#include "Engine/Text/Text.h"

// Words are split at spaces and at their first equals sign, so no value may contain a space.
static const std::map<std::string, std::string> usual = {
    {"pistol", "kind=Gun Slot=1 Damage=10 Distance=20 Rapid=0.1 AmmoClip=5 AmmoMax=60 AmmoAtStart=12 reload=1"},
    {"rifle", "kind=Gun Slot=3 Damage=10 Distance=20 Rapid=0.1 AmmoClip=5 AmmoMax=60 AmmoAtStart=12 reload=1"},
    {"submachine-gun", "kind=Gun Slot=3 Damage=5 Distance=20 Rapid=0.08 AmmoClip=30 AmmoMax=90 reload=1.6"},
    {"sniper", "kind=Gun Slot=4 Damage=70 Distance=50 Rapid=0.1 AmmoClip=5 AmmoMax=25 AmmoAtStart=20 reload=1"},
    {"shotgun",
        "kind=Shotgun Slot=4 Damage=3 pellets=8 Distance=20 Rapid=0.5 AmmoClip=6 AmmoMax=24 AmmoAtStart=18 reload=1"},
    {"knife", "kind=Melee Slot=2 Damage=40 Distance=2 reach=2 Rapid=0.5 strike=0.1 AmmoClip=-1 AmmoMax=-1"},
    {"crossbow",
        "kind=Bow Slot=4 Damage=50 Distance=40 Rapid=0.3 AmmoClip=1 AmmoMax=9 AmmoAtStart=9 projectile=Arrow throw=20"},
    {"launcher",
        "kind=RocketLauncher Slot=5 Damage=90 Distance=50 Rapid=0.5 AmmoClip=1 AmmoMax=8 AmmoAtStart=5 "
        "projectile=Rocket throw=8 LifeTime=4 AreaDamage=1 blast=4"},
    {"flamethrower",
        "kind=Flamethrower Slot=5 Damage=10 Distance=3 Rapid=0.1 AmmoClip=60 AmmoMax=60 AmmoAtStart=60 "
        "AreaDamage=1 pain=burn"},
    {"lamp-gun", "kind=Beam Slot=5 Damage=8 Distance=16 Rapid=0.1 AmmoClip=45 AmmoMax=90 AmmoAtStart=90 reload=1"},
    {"grenade",
        "table=Grenades kind=Grenade Slot=5 Damage=50 Rapid=0.9 AmmoClip=1 AmmoMax=1 AmmoAtStart=1 "
        "projectile=Grenade throw=3 LifeTime=3 AreaDamage=1 blast=3"},
    {"mine",
        "table=Grenades kind=Grenade Slot=5 Damage=10 Rapid=0.9 AmmoClip=1 AmmoMax=1 AmmoAtStart=1 "
        "projectile=MineGrenade throw=3 LifeTime=9 blast=3"},
};

void LoadWeapons(const std::vector<TableWeapon>& weapons, const std::string& others) {
    std::map<std::string, std::string> tables;
    for (const auto& [key, like, own] : weapons) {
        std::map<std::string, std::string> fields;
        // A grenade thus begins in PlayerGuns and moves to Grenades by its own table word. A
        // likeness that isn't in the list makes at() throw.
        std::istringstream words("table=PlayerGuns model=" + like + " " + usual.at(like) + " " + own);
        for (std::string word; words >> word;) {
            const size_t sign = word.find('=');
            // A comma becomes the JSON escape for a line break: Damage=5,6 is read as 5 and 6 on
            // two lines.
            fields[word.substr(0, sign)] = Text::Replace(word.substr(sign + 1), ",", "\\n");
        }
        std::string item;
        for (const auto& [name, value] : fields) item += (item.empty() ? "\"" : ",\"") + name + "\":\"" + value + "\"";
        std::string& table = tables[fields["table"]];
        table += (table.empty() ? "\"" : ",\"") + key + "\":{" + item + "}";
    }
    // The other tables come first and need no comma at their end; it is added here if anything
    // stands before.
    std::string all = others;
    for (const auto& [name, items] : tables) all += (all.empty() ? "\"" : ",\"") + name + "\":{" + items + "}";
    EXPECT_TRUE(GameData::Load("{" + all + "}")) << all;
}
