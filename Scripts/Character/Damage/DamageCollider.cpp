#include "DamageCollider.h"

#include "Engine/Rooms/Relay.h"
#include "PlayerManager_2.h"

void DamageCollider::OnTriggerEntered(const Ref<Collider>& other) {
    const Ref<PlayerManager_2> player = other->Object()->Get<PlayerManager_2>();
    if (!player || !player->isMine()) return;
    pm = player;
    timer = time;
}
void DamageCollider::OnTriggerLeft(const Ref<Collider>& other) {
    if (pm && other->Object() == pm->Object()) pm = nullptr;
}

void DamageCollider::OnFrame() {
    if (!pm) return;
    if (pm->dead) return void(timer = time - 1);
    timer += Time::Delta();
    if (timer < time) return;
    timer = 0;
    pm->GetDamage(damage, Relay::LocalPlayer()->ActorNumber(), weaponName);
}
