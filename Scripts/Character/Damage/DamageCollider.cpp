/*
 * Trigger notices keep track of whether this machine's player is inside, and each frame deals him
 * the damage that is due. The time of the next hit is kept apart from his coming and going.
 */
#include "DamageCollider.h"

#include "Engine/Data/Localization.h"
#include "Engine/Rooms/Relay.h"
#include "Events.h"
#include "Messages.h"
#include "PlayerManager_2.h"
#include "RunningMatch.h"

static constexpr float stays = 4;  // seconds; the warning

void DamageCollider::OnCreated() { Events::onMyPlayerDeath.Add({this, &DamageCollider::TakeBackWarning}); }

void DamageCollider::OnTriggerEntered(const Ref<Collider>& other) {
    const Ref<PlayerManager_2> player = other->Object()->Get<PlayerManager_2>();
    if (!player || !player->isMine()) return;
    pm = player;
    Warn();
}
void DamageCollider::OnTriggerLeft(const Ref<Collider>& other) {
    // Others leave too; only the one who is remembered ends it.
    if (pm && other->Object() == pm->Object()) pm = nullptr;
}

void DamageCollider::Warn() {
    constexpr float again = 5;  // seconds
    if (warning.empty() || pm->dead() || Time::Now() < _warned + again) return;
    if (RunningMatch::Now && !RunningMatch::Now->MayBeHurt()) return;
    _warned = Time::Now();
    Messages::Show(Localization::Text(warning), stays);
}
void DamageCollider::TakeBackWarning() {
    // After those seconds the message on the screen may be another one, which must stay.
    if (Time::Now() < _warned + stays) Messages::Show("", 0);
}

void DamageCollider::OnFrame() {
    if (!pm) return;
    // Moved on in each frame while he is dead, so the second counts from his return.
    if (pm->dead()) return void(_nextHit = Time::Now() + 1);
    if (Time::Now() < _nextHit) return;
    // Leaving does not reset this, so stepping out and in again brings no earlier hit.
    _nextHit = Time::Now() + time;
    pm->GetDamage(damage, Relay::LocalPlayer()->ActorNumber(), weaponName);
}
