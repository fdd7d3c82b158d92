/*
 * Bursts when one of its parts is hit, and hurts nobody but this machine's player. OnFirstRun
 * passes each hit to Hitted, which calls Grenade's Boom whatever the damage was, and Boom comes
 * back to the HurtAll here.
 */
#include "EvilGrenade.h"

#include "Life.h"
#include "PlayerManager_2.h"
#include "SpecialDamageGetter.h"
#include "Walls.h"

void EvilGrenade::OnFirstRun() {
    Grenade::OnFirstRun();
    const auto hitted = [this](float& damage, const Vector3& where, const std::string&) { Hitted(damage, where); };
    SpecialDamageGetter::HearAll(Object(), {this, hitted});
}
void EvilGrenade::Hitted(float&, const Vector3&) { Boom(); }

void EvilGrenade::HurtAll() {
    constexpr float chest = 1;
    const Ref<SceneObject>& me = Life::Mine().body;
    if (!me) return;
    const Vector3 here = Object()->Position(), body = me->Position() + Vector3::Up * chest;
    // The nearer of feet and chest counts for the distance, but only the chest is tested for a
    // wall in between.
    const float away = std::min(Vector3::Distance(here, body), Vector3::Distance(here, me->Position()));
    if (away <= blastRadius && !Walls::Between(body, here + (body - here).Normalized() * 0.15f))
        me->Get<PlayerManager_2>()->GetDamage(GetTotalDamage(away), owner, nameWeapon);
}
