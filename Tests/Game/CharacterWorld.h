#pragma once
#include "DamageGetter.h"
#include "GameWorld.h"
#include "PlayerManager_2.h"

// Counts what it suffers.
class Target : public DamageGetter {
public:
    float suffered = 0;
    int hits = 0;

private:
    void Pass(float damage, const Killer&, const std::string&) override {
        suffered += damage;
        hits++;
    }
    DESCRIBE(Target, (DamageGetter), ())
};

// The player's character on a plain floor, with a rifle, a shotgun and a burst weapon.
struct CharacterWorld : LoggedInWorld {
    Ref<PlayerManager_2> me;

    CharacterWorld();

    // A thing with a collider, before his eyes.
    template <class T>
    Ref<T> PlaceAt(float distance, const std::string& name = "Body") {
        const Ref<SceneObject> object = Make(name);
        object->SetPosition({0, 1.6f, distance});
        object->Add<BoxCollider>();
        return object->Add<T>();
    }
    void UntilHeMayShoot() {
        while (me->trigger.MustWait()) RunFrames(1);
    }
    void TakeInHand(const std::string& weapon) {
        me->WeaponName(weapon);
        UntilHeMayShoot();
    }
    void Shoot(double seconds) {
        me->trigger.Hold(true);
        Run(seconds);
        me->trigger.Hold(false);
    }
};
