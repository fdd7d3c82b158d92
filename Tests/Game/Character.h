#pragma once
#include "CharacterWorld.h"
#include "Whizzbang.h"

// What it does has a file for each side of it: shooting, blades, suffering, its view and so on.
struct Character : CharacterWorld {
    Ref<Target> TargetAt(float distance, const std::string& name = "Body") { return PlaceAt<Target>(distance, name); }
    // On what stands before him.
    Ref<Whizzbang> LayMine() {
        GameData::Load(
            R"({"Grenades":{"Weapon_266":{"Slot":"5","Damage":"10","Rapid":"0.9","LifeTime":"9","AmmoClip":"1","AmmoMax":"1","AmmoAtStart":"1",
            "model":"mine","kind":"Grenade","throw":"3","blast":"3","projectile":"MineGrenade"}}})");
        TakeInHand("Weapon_266");
        Shoot(0.02);
        Run(1);
        return Scenes::FindFirst<Whizzbang>();
    }
};
