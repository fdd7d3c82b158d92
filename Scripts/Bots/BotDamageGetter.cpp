/*
 * Hands damage on to the bot and reports a kill if it is dead afterwards.
 */
#include "BotDamageGetter.h"

#include "Events.h"

void BotDamageGetter::Pass(float damage, const Killer& killer, const std::string& weapon) {
    MyBot->GetDamage(damage, weapon);
    if (IsDead()) Events::PlayerKill(killer, MyBot->VirtualPlayer, weapon);
}
