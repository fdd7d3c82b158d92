/*
 * TakeDamage leads a hit through its stages: the rules, the notice to this machine's player, the
 * modifiers, passing it on and showing it. Derived classes fill in the single stages, and the
 * order stays here. TakeDeflectDamage only finds the record of the killer first.
 */
#include "DamageGetter.h"

#include "ConfigurationValues.h"
#include "Engine/Data/GameData.h"
#include "Engine/Rooms/Relay.h"
#include "Events.h"
#include "HitFlash.h"
#include "Life.h"
#include "ModeController.h"
#include "RunningMatch.h"
#include "TargetableObject.h"

void DamageGetter::TakeDeflectDamage(
    float damage, const std::shared_ptr<RelayPlayer>& killer, const Hit& hit, const std::string& weapon) {
    const Killer record = ModeController::isOnline ? VirtualPlayer::Of(killer) : RunningMatch::RecordOf(killer);
    TakeDamage(damage, record, hit, weapon);
}

// Blasts, flames and whatever else reaches all around come from no direction: nobody has aimed them at his head.
bool DamageGetter::IsHeadShot(const Hit& hit) const {
    return Object()->Name() == "Head_Rotate" && hit.normal != Vector3::Zero;
}
float DamageGetter::Modify(float damage, const std::string& weapon, bool onHead) {
    // This comes before the question of the head, so an area weapon gets no bonus for it.
    if (GameData::Whole(weapon, "AreaDamage") == 1)
        return damage * ConfigurationValues::GetConfigFloat("DamageAreaMod_");
    return onHead ? damage * ConfigurationValues::GetConfigFloat("DamageHeadshotMod_") : damage;
}

void DamageGetter::TakeDamage(float damage, const Killer& killer, const Hit& hit, const std::string& weapon) {
    // The killer must not be null, for he is looked into from here on.
    if (!Counts(damage, *killer)) return;
    const bool onHead = IsHeadShot(hit);
    // Told before the modifiers, and also for a heal or a dead target if Counts lets it through.
    // Without a body of his own the distance is 0.
    if (const Ref<SceneObject>& me = Life::Mine().body; killer->IsMyPlayer())
        onMyHit(weapon, onHead, me ? Vector3::Distance(me->Position(), hit.point) : 0);
    const float modified = Modify(damage, weapon, onHead);
    // The dead get nothing more, but the hit on them is still shown.
    if (!IsDead()) Pass(modified, killer, weapon);
    // A heal has been passed on by now and shows no hit.
    if (modified <= 0) return;
    if (IsSafe()) Effects::Play("safe-hit", {hit.point, Quaternion::FromTo(Vector3::Up, hit.normal)});
    else Show(modified, hit, onHead);
}

void DamageGetter::Show(float damage, const Hit& hit, bool onHead) const {
    Effects::Play(onHead ? "hit-head" : "hit", {hit.point, Quaternion::FromTo(Vector3::Up, hit.normal)});
    Events::AddHitLabel(hit.point, damage, onHead, HasArmor());
    // Only a whole that is a TargetableObject lights up, not a mere thing.
    if (IsEnemy() && Whole()->Get<TargetableObject>()) HitFlash::On(Whole());
}
