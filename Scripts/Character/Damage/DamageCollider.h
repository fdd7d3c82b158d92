#pragma once
#include "Engine/Engine.h"

class PlayerManager_2;

// Hurts this machine's player while he is in its trigger, at once and then every so many seconds, also when he goes in
// and out at its edge. Whoever it killed has a second of peace when he is back.
class DamageCollider : public Component, public TriggerNotices {
public:
    float damage = 10;
    float time = 1;                     // seconds from one hit to the next
    std::string weaponName = "weapon";  // of which he dies
    std::string warning;                // the key of what he reads as he comes in; empty: nothing

private:
    Ref<PlayerManager_2> pm;  // who is inside
    double _nextHit = 0, _warned = -100;

    void OnCreated() override;
    void OnTriggerEntered(const Ref<Collider>& other) override;
    void OnTriggerLeft(const Ref<Collider>& other) override;
    void OnFrame() override;
    void Warn();
    void TakeBackWarning();  // he has died

    DESCRIBE(DamageCollider, (Component), (damage, time, weaponName, warning))
};
