#pragma once
#include "CharacterWorld.h"
#include "WeaponTables.h"
#include "Whizzbang.h"

// What it does has a file for each side of it: shooting, blades, suffering, its view and so on.
struct Character : CharacterWorld {
    Ref<Target> TargetAt(float distance, const std::string& name = "Body") { return PlaceAt<Target>(distance, name); }
    // On what stands before him.
    Ref<Whizzbang> LayMine() {
        LoadWeapons({{"Weapon_266", "mine"}});
        TakeInHand("Weapon_266");
        Shoot(0.02);
        Run(1);
        return Scenes::FindFirst<Whizzbang>();
    }
};
