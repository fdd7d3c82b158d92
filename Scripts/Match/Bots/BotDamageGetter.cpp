/*
 * Passes a hit on a part to its bot: first where it struck, then the damage, then news of the
 * kill.
 */
#include "BotDamageGetter.h"

#include "Events.h"
#include "Life.h"

void BotDamageGetter::TakeDamage(float damage, const Killer& killer, const Hit& hit, const std::string& weapon) {
    if (const Ref<SceneObject>& player = Life::Mine().body; MyBot && player)
        MyBot->FeelHit(hit.point, player->Position() + Vector3::Up);
    DamageGetter::TakeDamage(damage, killer, hit, weapon);
}
void BotDamageGetter::Pass(float damage, const Killer& killer, const std::string& weapon) {
    MyBot->GetDamage(damage, weapon);
    // Asked after GetDamage, which sets DEAD at once.
    if (IsDead()) Events::PlayerKill(killer, MyBot->VirtualPlayer, weapon);
}
