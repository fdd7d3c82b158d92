/*
 * Leads a hit from its arrival to its last consequence. Take refuses or lessens it, ApplyDamage
 * books it, and Die runs when no health is left and sends Death to the other machines, which
 * repeat the fall there without booking anything. Revive ends whatever the last life left running,
 * fills health and armor and starts the protection. Negative damage is healing and goes the same
 * way.
 */
#include "PlayerHealth.h"

#include "ArmorPerk.h"
#include "DamageEffectsController.h"
#include "Engine/Rooms/Relay.h"
#include "Events.h"
#include "Falling.h"
#include "FollowKiller.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "MusicContainer.h"
#include "PainSound.h"
#include "PlayerEmotionController.h"
#include "PlayerManager_2.h"
#include "PlayerSuit.h"
#include "RunningMatch.h"
#include "Weapon.h"
#include "Witness.h"

void PlayerHealth::Take(float damage, int playerId, const std::string& weapon, bool lingers) {
    const Life& life = *_player->life;
    // dontDamage and finished turn away healing, too, since it passes the same gate. Health is
    // asked besides isOver, so a second hit can't kill again.
    if (life.isOver || dontDamage || _player->finished || life.Health() <= 0) return;
    if (RunningMatch::Now && !RunningMatch::Now->MayBeHurt()) return;
    // Armor perks lessen hits only; healing, being negative, keeps its size.
    if (damage > 0 && life.IsMine()) damage *= ArmorPerk::GetFullDamageCoef(weapon);
    if (damage == 0) return;  // it glanced off
    Ref<SceneObject> attacker = Scenes::Find("Player" + std::to_string(playerId));
    // Without an attacker WayTo gives zero, so the figure flinches as if hit from the front, and
    // the fall gets no direction.
    if (attacker == _player->Object()) attacker = nullptr;  // the storm and falls say so
    if (damage > 0) {
        _player->playerSuit->animator->Trigger(WayTo(attacker).z < 0 ? "HitBack" : "HitFront");
        if (life.IsMine()) Feel(weapon, attacker, lingers);
    }
    // Must be read before ApplyDamage: afterwards armor that has just broken looks like armor that
    // was never there.
    const bool wasArmored = life.Armor() > 0;
    ApplyDamage(damage);
    // Leaves before the armor and the effects, so a hit that takes the last of both shows only the
    // death.
    if (life.Health() <= 0) return Die(weapon, playerId, attacker, damage);
    if (wasArmored && life.Armor() <= 0) {
        BreakArmor();
        // Played here directly and sent to Others, so each machine shows it once.
        Object()->Get<NetworkView>()->Call("BreakArmor", NetworkView::Target::Others);
    }
    Object()->Get<DamageEffectsController>()->CheckEffects(playerId, weapon);
}

void PlayerHealth::TakeIn(double seconds, float damage, int playerId, const std::string& weapon) {
    // Take asks all its questions again when the time is up, so protection that has begun
    // meanwhile still counts.
    if (seconds > 0) Start(TakeLater(seconds, damage, playerId, weapon));
    else Take(damage, playerId, weapon);
}
// The weapon is taken by value: the routine outlives the call, and a reference could point to a
// string that is gone.
Routine PlayerHealth::TakeLater(double seconds, float damage, int playerId, std::string weapon) {
    co_await Seconds(float(seconds));
    Take(damage, playerId, weapon);
}

void PlayerHealth::Feel(const std::string& weapon, const Ref<SceneObject>& attacker, bool lingers) {
    onHurt(attacker);
    PainSound::Play(weapon, attacker, lingers);
    MusicContainer::FeelDanger(1);
}

// As the character sees it, 1 long; zero when there is nobody.
Vector3 PlayerHealth::WayTo(const Ref<SceneObject>& attacker) const {
    if (!attacker) return {};
    const SceneObject& body = *_player->Object();
    return body.DirectionToLocal(attacker->Position() - body.Position()).Normalized();
}

void PlayerHealth::BreakArmor() {
    constexpr float chest = 1.25f, before = 0.45f;
    const SceneObject& body = *_player->Object();
    const Vector3 place = body.Position() + Vector3::Up * chest + body.Forward() * before;
    // Turns the effect's upward axis to where he faces, so it bursts away from his chest.
    Effects::Play("armor-broken", {place, Quaternion::FromTo(Vector3::Up, body.Forward())});
}

void PlayerHealth::ApplyDamage(float damage) {
    Life& life = *_player->life;
    if (damage < 0) {
        // Healing at full health ends here, and no event is raised for it.
        if (life.Health() >= life.mostHealth) return;
        // Subtracting a negative adds: with 70 of 100, a damage of -50 gives 120, which is cut to
        // 100.
        life.SetHealth(Clamp(life.Health() - damage, 0.f, life.mostHealth));
    } else {
        // With 30 armor and a hit of 50, armor takes 30 and health loses the other 20. Without
        // armor taken is 0 and health bears it all.
        const float taken = std::min(life.Armor(), damage);
        life.SetArmor(life.Armor() - taken);
        if (damage > taken) life.SetHealth(life.Health() - (damage - taken));
    }
    if (life.IsMine()) Events::onMyPlayerDamaged(damage);
}

// And where a blast did it, scraps of what he wore.
static void CreateAngel(const SceneObject& whoFell, const std::string& weapon) {
    if (Falling::IsBlast(weapon)) Effects::Play("blown-up", whoFell.WorldPose());
    Copy("World/Angel", {whoFell.Position(), Quaternion::Euler(0, whoFell.EulerAngles().y, 0)});
}

// Of what a dead one had thrown he is the killer, though nobody sees him any more.
void PlayerHealth::Die(const std::string& weapon, int playerId, const Ref<SceneObject>& killer, float damage) {
    const bool isMine = _player->life->IsMine();
    _player->SetMoveDirection({});
    Object()->Get<DamageEffectsController>()->StopEffects();
    const SceneObject& body = *_player->Object();
    const Vector3 way = killer ? body.Position() - killer->Position() : Vector3();
    const Vector3 push = Falling::PushOf(weapon, damage, way);
    // FallDown marks the life as over, and from then on Take refuses further hits.
    _player->FallDown(push);
    const bool didItHimself = playerId == _player->Owner()->ActorNumber();
    // Empty when he did it himself or the player isn't found in the room; the others are then told
    // 0, nobody.
    const std::shared_ptr<RelayPlayer> by = didItHimself ? nullptr : Relay::FindPlayer(playerId);
    NetworkView& view = *Object()->Get<NetworkView>();
    view.Call("CorrectPosition", NetworkView::Target::Lasting, {body.Position(), body.EulerAngles()});
    view.Call("Death", NetworkView::Target::Others, {by ? playerId : 0, weapon, push});
    // This game saw it too: some kills load a weapon.
    if (const Ref<Witness> his = Object()->Get<Witness>()) his->Death(by ? playerId : 0, weapon, push);
    Sounds::Play(Sound::Find("body/death"));
    CreateAngel(*_player->Object(), weapon);
    if (isMine && _afterDeath) _afterDeath->Begin(killer);
    onDeath(by ? RunningMatch::RecordOf(by) : nullptr, RunningMatch::RecordOf(_player->Owner()), weapon);
    // What follows belongs to this machine's player alone.
    if (!isMine) return;
    Events::OnMyPlayerDeath();
    Start(DeathTimer());
}
// The killer's own machine announces what he did.
void PlayerHealth::Death(int killer, const std::string& weapon, const Vector3& push) {
    constexpr float strongest = 20;
    // The owner has done all this in Die, and one who already lies there must not fall twice.
    if (_player->isMine() || _player->dead()) return;
    Object()->Get<DamageEffectsController>()->StopEffects();
    Object()->Get<PlayerEmotionController>()->End();
    _player->playerSuit->CollidersActive(false);
    // A push of 20 or more is dropped, not shortened: 19 goes through whole, 20 becomes none.
    _player->FallDown(push.Length() < strongest ? push : Vector3());
    Sounds::PlayAt(Sound::Find("body/death"), Object()->Position());
    if (ModeController::Rules().lastOneWins) Start(GoAway());
    CreateAngel(*Object(), weapon);
    const std::shared_ptr<VirtualPlayer> target = RunningMatch::RecordOf(_player->Owner());
    const std::shared_ptr<RelayPlayer> by = killer > 0 ? Relay::FindPlayer(killer) : nullptr;
    onDeath(by ? RunningMatch::RecordOf(by) : nullptr, target, weapon);
    if (by && by->IsLocal()) Events::PlayerKill(RunningMatch::RecordOf(by), target, weapon);
}
// The dead one doesn't come back, and a field full of the dead would hide the living.
Routine PlayerHealth::GoAway() {
    co_await Seconds(5);
    Object()->SetActive(false);
}
Routine PlayerHealth::DeathTimer() {
    co_await Seconds(FALL_DURATION);
    Events::OnMyPlayerDeathDelayed();
}

void PlayerHealth::Revive(float delay) {
    // Has to come before TempGodMode is started, or it would stop that as well. It also ends a
    // running DeathTimer, GoAway or earlier protection.
    StopAll();  // what hits of the last life still had to do, too
    Object()->Get<DamageEffectsController>()->StopEffects();
    Life& life = *_player->life;
    life.SetHealth(life.mostHealth);
    life.SetArmor(life.mostArmor);
    if (_player->isMine()) Start(TempGodMode(delay));
    else Protect(delay <= 0);  // his game tells at once for how long
}
// Whoever shoots, throws or strikes can be hurt himself.
Routine PlayerHealth::TempGodMode(float delay) {
    const float lasts = ModeController::isTeamMode ? GOD_DURATION_TEAM_MODE : GOD_DURATION_DEATHMATCH_MODE;
    // Both times count from now, so the delay is taken off the protection: with a delay of 0.5 and
    // 3 seconds, the shield is up for 2.5.
    const double begins = Time::Now() + delay, ends = Time::Now() + lasts;
    // A shot ends the loop even during the delay, and then the shield never goes up.
    for (; !Time::IsReached(ends) && !_player->isShoot; co_await NextFrame())
        if (Time::IsReached(begins)) Protect(true);
    Protect(false);
}
void PlayerHealth::Protect(bool protects) {
    dontDamage = protects;
    if (_shield) _shield->SetActive(protects);
}
