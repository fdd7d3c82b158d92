/*
 * Ties a part of the body to the player above it and fills in the stages of DamageGetter for him.
 * Teams and defeat are read from the properties of his owner, and a hit that counts is handed to
 * the player with the number of whoever did it.
 */
#include "PlayerDamageGetter.h"

#include "Engine/Rooms/Relay.h"
#include "ModeController.h"
#include "PlayerHealth.h"
#include "PlayerManager_2.h"
#include "PlayerTeam.h"
#include "RunningMatch.h"

void PlayerDamageGetter::OnCreated() {
    MyPlayer = Object()->GetAbove<PlayerManager_2>();
    if (!MyPlayer) SetEnabled(false);
}
bool PlayerDamageGetter::IsDead() const { return MyPlayer && MyPlayer->dead(); }
bool PlayerDamageGetter::IsMine() const { return MyPlayer && MyPlayer->isMine(); }
// While all wait for the others nobody is hurt.
bool PlayerDamageGetter::IsSafe() const {
    if (RunningMatch::Now && !RunningMatch::Now->MayBeHurt()) return true;
    return MyPlayer && MyPlayer->Object()->Get<PlayerHealth>()->dontDamage;
}
bool PlayerDamageGetter::HasArmor() const { return MyPlayer && MyPlayer->hasArmorPoints; }
Ref<SceneObject> PlayerDamageGetter::Whole() const { return MyPlayer ? MyPlayer->Object() : Object(); }
// This and IsMate expect MyPlayer to be there; their callers check it first.
bool PlayerDamageGetter::IsDefeated() const {
    return ModeController::isOnline && MyPlayer->Owner()->Properties().Get<bool>("Defeated").value_or(false);
}
bool PlayerDamageGetter::IsMate(int team) const {
    return ModeController::isTeamMode && MyPlayer->Owner()->Properties().Get<int>("Team").value_or(0) == team;
}
// Unlike in the base class this doesn't ask whether he is dead, so who needs that must ask IsDead
// as well.
bool PlayerDamageGetter::IsEnemy() const { return MyPlayer && !IsMine() && !IsDefeated() && !IsMate(PlayerTeam::Mine); }

bool PlayerDamageGetter::Counts(float damage, const VirtualPlayer& killer) const {
    if (!MyPlayer || IsDefeated()) return false;
    // On this machine's own player only heals get through here, or hits of 0.
    return IsMine() ? damage <= 0 : MayDo(damage, killer.Team, *MyPlayer->Owner());
}
bool PlayerDamageGetter::MayDo(float damage, int killersTeam, const RelayPlayer& victim) {
    const bool heals = damage < 0;
    // Outside of online team modes damage counts for anyone, and a heal wherever it isn't a
    // deathmatch.
    if (!ModeController::isTeamMode || !ModeController::isOnline) return !heals || !ModeController::isDeathMatch;
    // Same team and healing must agree: from team 1 to team 1, -20 counts and 20 doesn't; to team
    // 2 it is the other way round.
    return (victim.Properties().Get<int>("Team").value_or(0) == killersTeam) == heals;
}
void PlayerDamageGetter::Pass(float damage, const Killer& killer, const std::string& weapon) {
    // Reads the number that the Id begins with; one such as "Bot#12" gives 0.
    MyPlayer->SendDamage(damage, ToWhole(std::atof(killer->Id.c_str())), weapon);
}
