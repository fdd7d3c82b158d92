#include "DamageCollider.h"

#include "Engine/Data/Localization.h"
#include "Engine/Rooms/Relay.h"
#include "Messages.h"
#include "PlayerManager_2.h"

void DamageCollider::OnTriggerEntered(const Ref<Collider>& other) {
    const Ref<PlayerManager_2> player = other->Object()->Get<PlayerManager_2>();
    if (!player || !player->isMine()) return;
    pm = player;
    Warn();
}
void DamageCollider::OnTriggerLeft(const Ref<Collider>& other) {
    if (pm && other->Object() == pm->Object()) pm = nullptr;
}

void DamageCollider::Warn() {
    constexpr float again = 5, stays = 4;  // seconds
    if (warning.empty() || pm->dead() || Time::Now() < _warned + again) return;
    _warned = Time::Now();
    Messages::Show(Localization::Text(warning), stays);
}

void DamageCollider::OnFrame() {
    if (!pm) return;
    if (pm->dead()) return void(_nextHit = Time::Now() + 1);
    if (Time::Now() < _nextHit) return;
    _nextHit = Time::Now() + time;
    pm->GetDamage(damage, Relay::LocalPlayer()->ActorNumber(), weaponName);
}
