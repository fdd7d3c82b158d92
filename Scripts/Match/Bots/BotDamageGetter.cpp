#include "BotDamageGetter.h"

#include "Events.h"
#include "GlobalVariables.h"

void BotDamageGetter::TakeDamage(float damage, const Killer& killer, const Hit& hit, const std::string& weapon) {
    if (MyBot && GlobalVariables::myPlayer) MyBot->FeelHit(hit.point, GlobalVariables::myPlayer->Position() + Vector3::Up);
    DamageGetter::TakeDamage(damage, killer, hit, weapon);
}
void BotDamageGetter::Pass(float damage, const Killer& killer, const std::string& weapon) {
    MyBot->GetDamage(damage, weapon);
    if (IsDead()) Events::PlayerKill(killer, MyBot->VirtualPlayer, weapon);
}
