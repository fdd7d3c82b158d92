#pragma once
#include "Engine/Engine.h"
#include "Events.h"
#include "Life.h"

// What the player picks up heals a part of him, or mends a part of his armor. It stands in each battle scene.
class ConsumablesController : public Component {
public:
    static void PickupHealth() {
        Life& life = Life::Mine();
        life.SetHealth(Restored(life.Health(), life.mostHealth, 0.3f));
    }
    static void PickupArmor() {
        Life& life = Life::Mine();
        life.SetArmor(Restored(life.Armor(), life.mostArmor, 0.2f));
    }

private:
    void OnCreated() override {
        Events::onPickupHealth.Add({this, [] { PickupHealth(); }});
        Events::onPickupArmor.Add({this, [] { PickupArmor(); }});
    }
    static float Restored(float now, float most, float share) { return Clamp(now + share * most, 0.f, most); }

    DESCRIBE(ConsumablesController, (Component), (PickupHealth, PickupArmor))
};
