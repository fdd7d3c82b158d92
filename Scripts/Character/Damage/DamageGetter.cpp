#include "DamageGetter.h"

#include "ConfigurationValues.h"
#include "Engine/Data/GameData.h"
#include "Engine/Rooms/Relay.h"
#include "Events.h"
#include "HitFlash.h"
#include "Life.h"
#include "ModeController.h"
#include "PlayerHealth.h"
#include "PlayerManager_2.h"
#include "PlayerTeam.h"
#include "RunningMatch.h"
#include "TargetableObject.h"

void DamageGetter::TakeDeflectDamage(float damage, const std::shared_ptr<RelayPlayer>& killer, const Hit& hit, const std::string& weapon) {
    TakeDamage(damage, ModeController::isOnline ? VirtualPlayer::Of(killer) : RunningMatch::RecordOf(killer), hit, weapon);
}

float DamageGetter::Modify(float damage, const std::string& weapon) const {
    if (GameData::Whole(weapon, "AreaDamage") == 1) return damage * ConfigurationValues::GetConfigFloat("DamageAreaMod_");
    return IsHead() ? damage * ConfigurationValues::GetConfigFloat("DamageHeadshotMod_") : damage;
}

// Newly back to life. His own game decides that; here it is only shown, so that nobody reads of damage that wasn't done.
static bool IsSafe(const SceneObject& somebody) {
    const Ref<PlayerHealth> health = somebody.Get<PlayerHealth>();
    return health && health->dontDamage;
}
void DamageGetter::TakeDamage(float damage, const Killer& killer, const Hit& hit, const std::string& weapon) {
    if (!Counts(damage, *killer)) return;
    if (const Ref<SceneObject>& me = Life::Mine().body; killer->IsMyPlayer()) onMyHit(weapon, IsHead(), me ? Vector3::Distance(me->Position(), hit.point) : 0);
    const float modified = Modify(damage, weapon);
    if (!IsDead()) Pass(modified, killer, weapon);
    if (modified <= 0) return;
    if (IsSafe(*Whole())) Effects::Play("safe-hit", {hit.point, Quaternion::FromTo(Vector3::Up, hit.normal)});
    else Show(modified, hit);
}

void DamageGetter::Show(float damage, const Hit& hit) const {
    Effects::Play(IsHead() ? "hit-head" : "hit", {hit.point, Quaternion::FromTo(Vector3::Up, hit.normal)});
    Events::AddHitLabel(hit.point, damage, IsHead(), HasArmor());
    if (IsEnemy() && Whole()->Get<TargetableObject>()) HitFlash::On(Whole());
}

void PlayerDamageGetter::OnCreated() {
    MyPlayer = Object()->GetAbove<PlayerManager_2>();
    if (!MyPlayer) SetEnabled(false);
}
bool PlayerDamageGetter::IsDead() const { return MyPlayer && MyPlayer->dead(); }
bool PlayerDamageGetter::IsMine() const { return MyPlayer && MyPlayer->isMine(); }
bool PlayerDamageGetter::HasArmor() const { return MyPlayer && MyPlayer->hasArmorPoints; }
Ref<SceneObject> PlayerDamageGetter::Whole() const { return MyPlayer ? MyPlayer->Object() : Object(); }
bool PlayerDamageGetter::IsDefeated() const { return ModeController::isOnline && MyPlayer->Owner()->Properties().Get<bool>("Defeated").value_or(false); }
bool PlayerDamageGetter::IsMate(int team) const { return ModeController::isTeamMode && MyPlayer->Owner()->Properties().Get<int>("Team").value_or(0) == team; }
bool PlayerDamageGetter::IsEnemy() const { return MyPlayer && !IsMine() && !IsDefeated() && !IsMate(PlayerTeam::Mine); }

bool PlayerDamageGetter::Counts(float damage, const VirtualPlayer& killer) const {
    if (!MyPlayer || IsDefeated()) return false;
    return IsMine() ? damage <= 0 : MayDo(damage, killer.Team, *MyPlayer->Owner());
}
bool PlayerDamageGetter::MayDo(float damage, int killersTeam, const RelayPlayer& victim) {
    const bool heals = damage < 0;
    if (!ModeController::isTeamMode || !ModeController::isOnline) return !heals || !ModeController::isDeathMatch;
    return (victim.Properties().Get<int>("Team").value_or(0) == killersTeam) == heals;
}
void PlayerDamageGetter::Pass(float damage, const Killer& killer, const std::string& weapon) {
    MyPlayer->SendDamage(damage, ToWhole(std::atof(killer->Id.c_str())), weapon);
}
