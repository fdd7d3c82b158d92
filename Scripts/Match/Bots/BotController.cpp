/*
 * Runs one bot as a state machine. While he lives, each frame lets the eyes choose a foe, then the
 * handler of the current state steers the agent, works the trigger or changes the state, and at
 * last the turning of the body goes either to the agent or to the turret. SwitchState makes the
 * changes and clears what the last state left behind. Waits are kept as times of the game and
 * compared with Time::Now(), so a time gone by means that nothing is pending. Hits come in through
 * FeelHit and then GetDamage, which may end in Die.
 */
#include "BotController.h"

#include "ArmorWearer.h"
#include "Attacker.h"
#include "BotPanel.h"
#include "ConfigurationValues.h"
#include "DamageEffectsOnBot.h"
#include "Engine/Data/GameData.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Physics/Ragdoll.h"
#include "Events.h"
#include "Falling.h"
#include "Life.h"
#include "LightsOut.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "ObjectTrees.h"
#include "Walls.h"

void BotController::OnCreated() {
    constexpr float walking = 0.7f;
    const float ofServer = ConfigurationValues::GetValue<float>("CharacterSpeedCoeff");
    if (ofServer <= 0) Log::Warning("The configuration has no CharacterSpeedCoeff: bots run at their usual speed");
    // Must come before Slow, which reads it. With a coefficient of 1, 9 becomes 6.3, and Slow(1)
    // gives the agent 6.3 * 0.7 = 4.41.
    walkSpeed *= (ofServer > 0 ? ofServer : 1) * walking;
    Slow(1);
}

void BotController::OnFirstRun() {
    nameId = Attacker::Name(Object());
    strafeDir = Random::Between(0, 2) ? 1.f : -1.f;
    eyes->SeeAsFarAs(shootDistance + 2);  // to the chest of somebody who stands higher
    if (ModelData::Find(botKey)) anim->Object()->Get<::Model>()->SetPath(botKey);  // in his own paint
    anim->Object()->Add<ArmorWearer>()->WearArmor(Armor());
    TakeWeapon();
    SwitchState(BotState::GO_TO_NODE);
}

ArmorSet BotController::Armor() const {
    const auto wears = [this](const char* slot) { return GameData::Text(botKey, slot); };
    return {wears("Head"), wears("Body"), wears("Arms"), wears("Legs")};
}

void BotController::TakeWeapon() {
    // Then myWeapon stays null, which is why the fighting code asks for it before use.
    if (weapon == "None") return;
    const Ref<SceneObject> hand = weaponPoint ? weaponPoint : Object();
    const Ref<SceneObject> taken = WeaponTemplatesLoader::SpawnWeaponTemplate(weapon, hand);
    if (!taken) return;
    if (!weaponPoint) taken->Child("Model")->SetActive(false);
    myWeapon = taken->Add<BotWeapon>();
    myWeapon->BotAccuracy = botAccuracy;
    myWeapon->DamageCoeff = damageCoeff;
    myWeapon->MyBot = this;
    myWeapon->Init({}, taken->Get<WeaponController>());
}

// --- What the bot shows
// Whoever fights or searches has his weapon up, and shoots only then.
void BotController::HoldWeapon(bool raised) {
    constexpr double raising = 0.5;
    // The animator's value is also the record of whether the weapon is up. Going from one fighting
    // state to another changes nothing here, so the half second of raising doesn't begin again.
    if (!weaponPoint || !myWeapon || raised == (anim->Get("weapon") > 0)) return;
    if (!raised) return anim->Set("weapon", 0);
    anim->Choose("weapon", ModelData::Find(weapon)->hold);
    _voice->Hear("servo");
    _ready = Time::Now() + raising;
}
void BotController::ShowAttack() const {
    _voice->Hear("shot");
    if (botType == BotType::MELEE) anim->Trigger("attack");
    else anim->Play("Shoot");
}
void BotController::ShowReload() const {
    if (weaponPoint) anim->Trigger("reload");
}

// --- Where the bot goes
void BotController::GoTo(const Vector3& place) const {
    nav->SetStopped(false);
    nav->SetDestination(place);
}
void BotController::SelectNewTarget() {
    const std::vector<Vector3>& nodes = BotPanel::Instance ? BotPanel::Instance->Nodes() : std::vector<Vector3>();
    // On a map without nodes he is sent to where he already stands.
    target = nodes.empty() ? Object()->Position() : nodes[size_t(Random::Between(0, int(nodes.size())))];
    GoTo(target);
}
float BotController::ProjectedDistance() const {
    // Nobody in sight counts as far away, so that GetOutFromUnder ends when the foe is gone.
    if (!eyes->currentTarget) return 100;
    const Vector3 way = eyes->currentTarget->Position() - Object()->Position();
    // Height is left out: someone on his head is near 0 away, however tall the bot is.
    return Vector3{way.x, 0, way.z}.Length();
}

void BotController::BeginAt(const Vector3& place) {
    nav->SetNextPosition(place);
    SwitchState(BotState::GO_TO_NODE);
}
// Brings the bot from one state to another; whoever is dead stays dead. The agent is stopped
// first, and only the states that walk start it again through GoTo. POINT_ON_TARGET leaves it
// stopped, which TakesHisStand takes as the sign to choose a stand.
void BotController::SwitchState(BotState newState) {
    constexpr double goesOn = 4;
    if (state == BotState::DEAD) return;
    state = newState;
    if (myWeapon) myWeapon->isShoot = false;
    // Zero is long past, so a run round the foe or a stay in cover ends with the state.
    _rounds = _hides = 0;
    nav->SetStopped(true);
    HoldWeapon(newState != BotState::GO_TO_NODE);
    // To the next node, or out from under him.
    if (newState == BotState::GO_TO_NODE || newState == BotState::PLAYER_ON_HEAD) SelectNewTarget();
    if (newState == BotState::FIND_LAST_TARGET) GoTo(lastTargetPosition);
    if (newState == BotState::LOOK_AROUND) {
        _looksUntil = Time::Now() + Random::Between(2.f, 3.f);
        // Looking begun at second 10 ends at 12 to 13, and a hit makes him look round again only
        // from 16 to 17 on.
        _looksAgain = _looksUntil + goesOn;
    }
    if (newState != BotState::POINT_ON_TARGET) return;
    // A new fight begins with full patience; with the old times he could give up or count as stuck
    // in the first frame.
    _reached = _moved = Time::Now();
    // Fight keeps moving this time on, so a foe who was lost for a moment doesn't set off the
    // alarm again.
    if (_calls < Time::Now()) _voice->Hear("alarm");
    if (aims <= 0 || !myWeapon) return;
    // Comes after HoldWeapon and replaces its time: with aims of 2 he shoots after 2 s, not after
    // 2.5.
    _ready = Time::Now() + aims;
    myWeapon->ShowAim();
}

void BotController::OnFrame() {
    if (state == BotState::DEAD) return;
    if (Life::Mine().isOver && ModeController::Rules().botsRest && state != BotState::GO_TO_NODE)
        SwitchState(BotState::GO_TO_NODE);
    // SelectTarget stands first so that it runs every time: currentTarget stays fresh even while
    // he ignores his foe, and the lines below still aim by it.
    const bool sees = eyes->SelectTarget() && Time::Now() >= _ignores;
    if (sees) lastTargetPosition = eyes->currentTarget->Position();
    if (state == BotState::GO_TO_NODE) Patrol(sees);
    else if (state == BotState::POINT_ON_TARGET) Fight(sees);
    else if (state == BotState::FIND_LAST_TARGET) Search(sees);
    else if (state == BotState::LOOK_AROUND) LookAround(sees);
    else GetOutFromUnder();
    myAim->target = eyes->currentTarget ? std::optional(BotEyes::ChestOf(eyes->currentTarget)) : std::nullopt;
    // Agent and turret must not both turn the body. The agent does while there is no foe or the
    // bot runs round him, otherwise the turret. With someone on his head neither should follow
    // him, as the flat direction there is nearly zero and would jump about.
    nav->updateRotation = !eyes->currentTarget || Time::Now() < _rounds;
    myAim->rotateBase = !nav->updateRotation && state != BotState::PLAYER_ON_HEAD;
}

// A foe in sight comes first, then the hunt for the player unless he strolls, and only then the
// next node, chosen within a meter of the last.
void BotController::Patrol(bool sees) {
    if (sees) SwitchState(BotState::POINT_ON_TARGET);
    else if (alwaysSeePlayer && Life::Mine().IsOn() && Time::Now() >= _strolls) SwitchState(BotState::FIND_LAST_TARGET);
    else if (Vector3::Distance(Object()->Position(), target) < 1) SelectNewTarget();
}

// The checks go from what must not be disturbed to the usual fight: cover, a lost foe, a run round
// him, someone overhead, a foe out of reach. Only then does he shoot and look for his stand, and
// he may shoot on the way there.
void BotController::Fight(bool sees) {
    constexpr double forgets = 8, patience = 1.5, elsewhere = 4;
    _calls = Time::Now() + forgets;
    if (Time::Now() < _hides) return;
    if (!sees) return SwitchState(BotState::FIND_LAST_TARGET);
    // The run ends at its time or half a meter before its goal, whichever is first.
    if (Time::Now() < _rounds && nav->RemainingDistance() > 0.5f) return;
    _rounds = 0;
    const float away = ProjectedDistance();
    if (away < 0.8f) return SwitchState(BotState::PLAYER_ON_HEAD);
    // Each frame in reach renews the patience. After 1.5 s without it he walks off and ignores
    // everybody for 4 s, or he would see the same foe and turn back at once.
    if (IsInReach(away)) _reached = Time::Now();
    else if (Time::Now() > _reached + patience) {
        _ignores = Time::Now() + elsewhere;
        return SwitchState(BotState::GO_TO_NODE);
    }
    if (away <= shootDistance) AttackTarget();
    else if (myWeapon) myWeapon->isShoot = false;
    if (!TakesHisStand(away)) return;
    nav->SetStopped(true);
    if (botType == BotType::GUNNER) Strafe();
}

// Where nobody gets to whom he hunts, the way may end at a wall: from elsewhere he may see him.
void BotController::Search(bool sees) {
    constexpr double elsewhere = 4;
    if (sees) return SwitchState(BotState::POINT_ON_TARGET);
    // The goal is renewed each frame since the player moves; the others walk to where they last
    // saw somebody.
    if (alwaysSeePlayer && Life::Mine().IsOn()) nav->SetDestination(Life::Mine().body->Position());
    if (nav->RemainingDistance() >= 1) return;
    // Without this pause Patrol would send a hunter straight back to the same wall.
    _strolls = Time::Now() + elsewhere;
    SwitchState(BotState::GO_TO_NODE);
}

// Walks on to a node and shoots meanwhile. The limit is the one at which Fight comes here, so the
// two states don't hand him back and forth.
void BotController::GetOutFromUnder() {
    if (ProjectedDistance() > 0.8f) return SwitchState(BotState::GO_TO_NODE);
    AttackTarget();
    if (nav->RemainingDistance() < 0.5f) SelectNewTarget();
}

void BotController::LookAround(bool sees) {
    // At 60 degrees a second for 2 to 3 s he turns by 120 to 180 degrees.
    Object()->Turn({0, rotateSpeed * Time::Delta(), 0});
    if (sees) SwitchState(BotState::POINT_ON_TARGET);
    else if (Time::Now() > _looksUntil) SwitchState(BotState::GO_TO_NODE);
}

// --- How the bot fights
void BotController::AttackTarget() const {
    if (!myWeapon || !eyes->currentTarget) return;
    const Vector3 way = BotEyes::ChestOf(eyes->currentTarget) - rotator_arms->Position();
    const float widest = botType == BotType::GUNNER ? 10 : 90;  // degrees
    // The arms follow softly, so the shot waits until they point near the chest. Teeth need only
    // the right half of the room.
    myWeapon->isShoot = Time::Now() >= _ready && Vector3::Angle(way, rotator_arms->Forward()) < widest;
}

// Something loose may stand in his way, which the map's ways don't know of.
bool BotController::GetsAhead() {
    constexpr float step = 0.5f;
    constexpr double rest = 1;
    if (Vector3::Distance(Object()->Position(), _where) > step) {
        _where = Object()->Position();
        _moved = Time::Now();
    }
    return Time::Now() < _moved + rest;
}
// Teeth reach only so high, and to some places nobody walks.
bool BotController::IsInReach(float away) {
    if (away > shootDistance && !GetsAhead()) return false;
    // Too far away still counts as in reach while a way leads there or more than a meter of a
    // broken one is left to walk.
    if (away > shootDistance) return nav->CanArrive() || nav->RemainingDistance() > 1;
    // The distance is flat, so a biter below a high ledge may seem near; the ray toward the chest
    // is no longer than his bite and meets nothing then.
    return botType == BotType::GUNNER || eyes->Look(eyes->currentTarget, shootDistance);
}

// Each has a distance and a side of his own, so that they don't stand in a row. He sees his foe from there.
Vector3 BotController::ChooseStand() const {
    constexpr float nearest = 0.6f, farthest = 0.95f, aside = 50;
    if (botType == BotType::MELEE) return {};
    const Vector3 way = Object()->Position() - lastTargetPosition;
    for (int tries = 0; tries < 4; tries++) {
        const Quaternion turn = Quaternion::Euler(0, Random::Between(-aside, aside), 0);
        const Vector3 side = turn * Vector3{way.x, 0, way.z}.Normalized();
        const float away = shootDistance * Random::Between(nearest, farthest);
        if (!Physics::Ray(lastTargetPosition + Vector3::Up * 1.35f, side, away, Walls::Layers())) return side * away;
    }
    return {};
}
// Answers whether the bot is there. Whoever is near enough when he sees his foe stays where he is, if he can dodge there.
bool BotController::TakesHisStand(float away) {
    constexpr float there = 1;
    const bool isNear = away <= shootDistance;
    // A strafing gunner who gets stuck fails here while his agent is stopped, and so gets a new
    // stand below.
    if (nav->IsStopped() && isNear && (botType == BotType::MELEE || GetsAhead())) return true;
    // Chosen only while the agent is stopped; GoTo starts it, so the same stand holds during the
    // walk.
    if (nav->IsStopped()) _stand = ChooseStand();
    GoTo(lastTargetPosition + _stand);
    if (isNear) return _stand == Vector3::Zero || nav->RemainingDistance() < there;
    // The stand can't be reached or doesn't bring him near enough, so from the next frame on he
    // goes straight at the foe.
    if (!nav->CanArrive() || nav->RemainingDistance() < there) _stand = {};
    return false;
}

// Tries three rings of ten places, 36 degrees apart, the nearest ring first. A place will do if a
// wall lies between it and the foe's chest and there is room for a body.
void BotController::TakeCover(double seconds) {
    constexpr int ways = 10;
    if (state != BotState::POINT_ON_TARGET || !eyes->currentTarget) return;
    const Vector3 foe = BotEyes::ChestOf(eyes->currentTarget), here = Object()->Position();
    const auto hides = [&](const Vector3& place) {
        const Vector3 way = place + Vector3::Up * 1.2f - foe;
        return Physics::Ray(foe, way.Normalized(), way.Length(), Walls::Layers()) &&
            Physics::OverlapSphere(place + Vector3::Up * 0.9f, 0.35f, Walls::Layers()).empty();
    };
    for (const float away : {1.5f, 3.f, 4.5f})
        for (int i = 0; i < ways; i++) {
            const Vector3 place = here + Quaternion::Euler(0, 360.f / ways * float(i), 0) * Vector3::Forward * away;
            if (!hides(place)) continue;
            GoTo(place);
            // The way is known only after GoTo. A place 3 m off may take 4.5 m of walking; a
            // longer detour would leave him in the open.
            if (!nav->CanArrive() || nav->RemainingDistance() > away * 1.5f) continue;
            // Patience counts from the end of the hiding, or he would give up his foe on coming
            // out.
            _reached = _hides = Time::Now() + seconds;
            return;
        }
}

// To one side until there is a wall or no ground, then to the other.
void BotController::Strafe() {
    constexpr float reach = 2;
    const Vector3 side = Object()->Right() * strafeDir, middle = Object()->Position() + Vector3::Up;
    // The first ray starts 1 m up and slants down, so it meets level ground half a meter aside,
    // and at 2 m long still finds it about 0.8 m lower. The second finds walls.
    const bool isFree = Physics::Ray(middle, (side - Vector3::Up * 2).Normalized(), reach, Walls::Layers()) &&
        !Physics::Ray(middle, side, reach, Walls::Layers());
    if (!isFree) strafeDir = -strafeDir;
    else nav->SetNextPosition(nav->NextPosition() + side * (strafeSpeed * 2 * walkSpeed * Time::Delta()));
}

void BotController::RunRound() {
    constexpr float wide = 3.6f;
    constexpr double longest = 1.4;
    if (state != BotState::POINT_ON_TARGET || !eyes->currentTarget) return;
    const Vector3 foe = eyes->currentTarget->Position(), way = Object()->Position() - foe;
    const float turn = Random::Between(40.f, 100.f);
    // The sign tells to which side the foe's view lies from the line to the bot, and the turn goes
    // that way.
    const float side = Vector3::Dot(Vector3::Cross(way, eyes->currentTarget->Forward()), Vector3::Up) > 0 ? 1.f : -1.f;
    GoTo(foe + Quaternion::Euler(0, turn * side, 0) * Vector3{way.x, 0, way.z}.Normalized() * wide);
    _rounds = Time::Now() + longest;
    myWeapon->isShoot = false;
}

// --- What the bot suffers
void BotController::GetDamage(float damageAmount, const std::string& nameWeapon) {
    constexpr double quiet = 0.35;
    if (state == BotState::DEAD) return;
    // Whoever has just looked round in vain goes on, or he would stand there for as long as he is shot at.
    const bool isOnHisWay = state == BotState::FIND_LAST_TARGET || state == BotState::GO_TO_NODE;
    if (damageAmount > 0 && isOnHisWay && Time::Now() >= _looksAgain) SwitchState(BotState::LOOK_AROUND);
    // Healing stops at the maximum: 45 with a damage of -20 would be 65 and becomes 50 of 50.
    hp = std::min(hp - damageAmount, maxHP);
    if (hp <= 0) return Die(nameWeapon, damageAmount);
    if (const Ref<DamageEffectsOnBot> effects = Object()->Get<DamageEffectsOnBot>())
        effects->CheckEffects(0, nameWeapon);
    if (damageAmount <= 0 || Time::Now() < _cries) return;
    // Hits in the next 0.35 s still hurt, but make no sound and no flinch.
    _cries = Time::Now() + quiet;
    _voice->Hear("hurt");
    if (weaponPoint) anim->Trigger("HitFront");
}

void BotController::Die(const std::string& nameWeapon, float damage) {
    // Read before the agent is stopped and switched off, as the falling body keeps this pace.
    const Vector3 pace = nav->Velocity();
    SwitchState(BotState::DEAD);
    if (const Ref<DamageEffectsOnBot> effects = Object()->Get<DamageEffectsOnBot>()) effects->StopEffects();
    if (myWeapon) myWeapon->StopAll();  // a blow that was begun doesn't land
    for (Component* const part : std::initializer_list<Component*>{nav.Get(), myAim.Get(), myWeapon.Get()})
        if (part) part->SetEnabled(false);
    ObjectTrees::SetCollidersRecursively(Object(), false);
    if (Falling::IsBlast(nameWeapon)) {
        anim->Object()->SetActive(false);
        Effects::Play("bot-destroyed", Object()->WorldPose());
    } else {
        _voice->Hear("death");
        anim->Object()->Add<LightsOut>();
        Effects::PlayOn("sparks", ObjectTrees::FindTransform(anim->Object(), "Head_Rotate"));
        _ragdoll->Fall(pace, Falling::PushOf(nameWeapon, damage, _struckAt - _struckFrom), _struckAt);
    }
    Start(Leave());
    if (BotPanel::Instance) BotPanel::Instance->Forget(this);
    Events::BotDie(VirtualPlayer);
}
// What is left of him lies for a while, and falls to pieces.
Routine BotController::Leave() {
    constexpr float lies = 4.9f;
    co_await Seconds(lies);
    // After a blast the body was never let fall, so the ragdoll is asked first.
    if (_ragdoll->IsLimp()) Effects::Play("bot-scrap", {_ragdoll->Middle(), {}});
    Object()->Destroy();
}
