/*
 * Flies one drone through its states: it comes in, searches, and then either carries off a hostage
 * or fights a soldier, the player or a turret. SwitchState is the one way between states and
 * clears what the last one left running; OnFrame then steers by state, and OnAfterUpdates moves
 * whoever hangs below. Drones share allInScene, through which a hit on one can turn others on the
 * player, and marks on the hostages, by which they keep out of each other's way. Its end, however
 * it comes, is settled in OnDestroyed.
 */
#include "Drone.h"

#include <algorithm>

#include "Attacker.h"
#include "Engine/Data/Localization.h"
#include "Engine/Objects/Destruction.h"
#include "Engine/Rooms/Relay.h"
#include "Events.h"
#include "HamsterInvasionController.h"
#include "Hostage.h"
#include "Life.h"
#include "ObjectTrees.h"
#include "ParaHamster.h"
#include "PlayerManager_2.h"
#include "RunningMatch.h"
#include "Soldier.h"
#include "SpecialDamageGetter.h"
#include "Turret.h"

static Vector3 Level(const Vector3& way) { return {way.x, 0, way.z}; }
// One that is gone is neither wanted nor free, so it drops out of both the count and the choice.
static bool IsWanted(const Ref<Hostage>& one) { return one && (one->kidnapped || one->targeted); }
static bool IsFree(const Ref<Hostage>& one) { return one && !IsWanted(one); }
static Ref<SceneObject> LivingPlayer() { return Life::Mine().isOver ? nullptr : Life::Mine().body; }

void Drone::OnCreated() {
    // Once the last fight has begun a drone belongs to no mission, even if it hangs below one: it
    // takes no hostages and isn't counted.
    myMission = HamsterInvasionController::HasFightBegun() ? nullptr : Object()->GetAbove<SavePeople>();
    nameId = Attacker::Name(Object());
    _record = Attacker::Record(nameId, Localization::Text("story.drone"));
    _post = Object()->Position();
    if (myMission) _flight->ground = myMission->Ground();
    SpecialDamageGetter::HearAll(Object(), {this, &Drone::TakeHit});
    _gun->onShot.Add({this, &Drone::Strike});
    allInScene.push_back(this);
    SwitchState(State::IDLE);
}

void Drone::SetupSpecs(float faster) {
    const HamsterAttackData& data = HamsterInvasionController::data;
    hp = data.droneHp;
    _flight->flySpeedHor = data.droneSpeed * faster;
    // The climb isn't made faster: with a speed of 9 and faster at 1.4 it flies 12.6 along, but 3
    // upwards.
    _flight->flySpeedVer = data.droneSpeed / 3;
    damage = HamsterInvasionController::HasFightBegun() ? data.bossDroneDamage : data.droneDamage;
    _gun->shootingAccuracy = data.droneAccuracy;
    _gun->rapidDefault = data.droneRapid;
}

void Drone::SetTarget(const Ref<SceneObject>& newTarget, TargetType kind) {
    target = newTarget;
    targetType = kind;
}

static std::string MoodOf(Drone::State state, Drone::TargetType foe) {
    switch (state) {
        case Drone::State::IDLE:
            return "quiet";
        case Drone::State::ATTACK_TARGET:
            return foe == Drone::TargetType::PLAYER ? "hunting" : "angry";
        case Drone::State::KIDNAP:
        case Drone::State::FLY_UP:
            return "pulling";
        case Drone::State::FLY_OUT:
            return "fleeing";
        case Drone::State::MOVE_TO_HOSTAGE:
            return "fetching";
        default:
            return "searching";
    }
}

void Drone::SwitchState(State newState) {
    // Also ends a Search that is still waiting, which could otherwise choose a new target in the
    // midst of the next state.
    StopAll();
    _gun->HoldFire();
    _gun->target = nullptr;
    _flight->course = {};
    state = newState;
    // The mood depends on the kind of target too, so SetTarget has to come before SwitchState.
    _moods->Show(MoodOf(newState, targetType));
    if (newState == State::SEARCH_TARGET) Start(Search());
    if (newState == State::FLY_IN) {
        const Vector3 base = kidnapToBase ? Level(kidnapToBase->Position() - _post).Normalized() : Object()->Forward();
        // As far to the side as up, so it comes in at 45 degrees from where the base lies: with a
        // height of 30, from 30 meters up and 30 aside.
        Object()->SetPosition(Vector3{_post.x, _flight->Ground(), _post.z} + (base + Vector3::Up) * heightOnStart);
    }
    if (newState == State::KIDNAP) {
        // KIDNAP needs a hostage as its target. His colliders stay off while he is pulled and
        // carried, until Release turns them on again.
        target->Get<Hostage>()->kidnapped = true;
        ObjectTrees::SetCollidersRecursively(target, false);
    }
}

void Drone::CarryOff(const Ref<SceneObject>& somebody) {
    SetTarget(somebody, TargetType::HOSTAGE);
    // Passed through only for its marks and colliders; FLY_UP follows at once, without the pull.
    // The shield, which otherwise comes at a third of the height, is up from the start here.
    SwitchState(State::KIDNAP);
    somebody->Get<Hostage>()->SwitchState(Hostage::State::KIDNAPPED);
    SwitchState(State::FLY_UP);
    Shield(true);
}

void Drone::OnFrame() {
    if (hp <= 0) return;
    // A question rather than a stored answer, as the state may have changed by the time it is
    // asked again below.
    const auto holds = [this] { return state == State::KIDNAP || state == State::FLY_UP || state == State::FLY_OUT; };
    const bool needsTarget = holds() || state == State::MOVE_TO_HOSTAGE || state == State::ATTACK_TARGET;
    if (needsTarget && !target) SwitchState(State::SEARCH_TARGET);
    else if (state == State::FLY_IN) FlyIn();
    else if (state == State::MOVE_TO_HOSTAGE) Fetch();
    else if (state == State::ATTACK_TARGET) Attack();
    else if (state == State::FLY_UP) FlyUp();
    else if (state == State::FLY_OUT) FlyOut();
    else if (state == State::SEARCH_TARGET) _flight->Climb(heightOnTarget);
    // It may just have begun to pull: then it stays where it is.
    if (!holds() && state != State::IDLE) _flight->KeepClear();
}

void Drone::FlyIn() {
    constexpr float there = 1.5f, hurries = 0.7f;
    const Vector3 way = Vector3{_post.x, _flight->LowestFor(heightOnTarget), _post.z} - Object()->Position();
    // It brakes as it comes nearer: 28 meters a second at 40 meters, 14 at 20. The usual speed is
    // the least, or it would creep over the last meters.
    _flight->course = way.Normalized() * std::max(_flight->flySpeedHor, way.Length() * hurries);
    _flight->heading = way;
    if (way.Length() < there) SwitchState(State::SEARCH_TARGET);
}

// --- Whom it wants
Routine Drone::Search() {
    target = nullptr;
    Shield(false);
    // A different wait for each, so that those who begin together seldom choose in the same frame.
    co_await Seconds(Random::Between(0.2f, 0.4f));
    if (const Ref<Hostage> somebody = NearestFree()) {
        // Marked before it sets out, so no other drone picks him while this one is on its way.
        somebody->targeted = true;
        SetTarget(somebody->Object(), TargetType::HOSTAGE);
        SwitchState(State::MOVE_TO_HOSTAGE);
        co_return;
    }
    ChooseFoe();
    if (target) SwitchState(State::ATTACK_TARGET);
}
Ref<Hostage> Drone::NearestFree() const {
    if (!myMission) return {};
    const auto wanted = std::ranges::count_if(myMission->Hostages(), &IsWanted);
    // Those on whom a drone has set its eye count as well as those already held. With a limit of
    // 2, a third drone has to fight instead.
    if (wanted >= HamsterInvasionController::data.peopleAtOnce) return {};
    const auto away = [this](const Ref<Hostage>& one) { return _flight->WayTo(one->Object()).Length(); };
    Ref<Hostage> nearest;
    for (const Ref<Hostage>& one : myMission->Hostages())
        if (IsFree(one) && (!nearest || away(one) < away(nearest))) nearest = one;
    return nearest;
}
void Drone::ChooseFoe() {
    if (!HamsterInvasionController::HasFightBegun()) {
        const Ref<Soldier> soldier = myMission ? myMission->Ally() : nullptr;
        // With droneHunts at 0.3, about three in ten go for a living player although there is a
        // soldier. Without a soldier all do.
        const bool hunts = LivingPlayer() && Random::Share() < HamsterInvasionController::data.droneHunts;
        if (soldier && !hunts) return SetTarget(soldier->Object(), TargetType::SOLDIER);
        return SetTarget(LivingPlayer(), TargetType::PLAYER);
    }
    const std::vector<Ref<Turret>>& turrets = HamsterInvasionController::Fight()->Turrets();
    // The group is the turret's index. If it is out of range, or the turret isn't enabled, the
    // drone takes the player.
    const Ref<Turret> turret = size_t(group) < turrets.size() ? turrets[size_t(group)] : nullptr;
    if (turret && turret->Now() == Turret::State::ENABLED) SetTarget(turret->Object(), TargetType::TURRET);
    else SetTarget(LivingPlayer(), TargetType::PLAYER);
}

// --- How it takes somebody
void Drone::Fetch() {
    constexpr float nearly = 0.5f;
    _flight->Follow(target);
    _flight->Climb(heightOnTarget);
    const bool isOver = _flight->WayTo(target).Length() <= distToKidnap;
    // Being above him isn't enough: it must also have sunk to within half a meter of its working
    // height, or the pull would begin from too high.
    if (isOver && Object()->Position().y <= _flight->LowestFor(heightOnTarget) + nearly) SwitchState(State::KIDNAP);
}
void Drone::OnAfterUpdates() {
    const bool shinesAtIt = targetType == TargetType::HOSTAGE || targetType == TargetType::PLAYER;
    if (_lamp && target && shinesAtIt) _lamp->LookAt(target->Position() + Vector3::Up, Object()->Forward());
    if (!target || hp <= 0) return;
    if (state == State::KIDNAP) {
        const Vector3 way = Object()->Position() - Vector3::Up * distHostageToShip - target->Position();
        // Never more than what is left, so he doesn't swing past his place. As the way was
        // measured before this step, FLY_UP follows a frame after he has reached it.
        const float step = std::min(way.Length(), speedKidnap * Time::Delta());
        target->SetPosition(target->Position() + way.Normalized() * step);
        if (way.Length() < 0.05f) SwitchState(State::FLY_UP);
    } else if (state == State::FLY_UP || state == State::FLY_OUT) Carry();
    else return;
    constexpr float turns = 70;  // degrees a second
    target->TurnAbout(Vector3::Up, turns * Time::Delta());
}
void Drone::Carry() { target->SetPosition(Object()->Position() - Vector3::Up * distHostageToShip); }

// From a third of the way on he is lost: then it hurries.
void Drone::FlyUp() {
    constexpr float hurries = 5;
    const float height = _flight->Height();
    const bool isLost = height > heightFlyToBase / 3;
    // With heightFlyToBase at 60 this comes at 20 meters, and just once. From here on the shield
    // turns hits away, so he can be counted as lost before the drone has left.
    if (isLost && !std::exchange(_hurries, true)) {
        Shield(true);
        _moods->Show("fleeing");
        if (myMission) {
            HamsterInvasionController::allKidnapped++;
            myMission->kidnappedPeople++;
            myMission->CheckMission();
        }
    }
    _flight->course = Vector3::Up * (_flight->flySpeedVer * (_hurries ? hurries : 1));
    if (height >= heightFlyToBase) SwitchState(State::FLY_OUT);
}
void Drone::FlyOut() {
    constexpr float there = 50, fastest = 45, far = 250;
    const Vector3 away = Object()->Forward() * far;
    const Vector3 way = kidnapToBase ? kidnapToBase->Position() - Object()->Position() : away;
    _flight->heading = way;
    // Its present speed plus the usual one, so it keeps gaining until 45 meters a second.
    _flight->course = way.Normalized() * std::min(fastest, _flight->Velocity().Length() + _flight->flySpeedHor);
    // Without a base it is gone when it is more than 250 level meters from its post.
    const bool isGone = kidnapToBase ? way.Length() <= there : Level(Object()->Position() - _post).Length() > far;
    if (!isGone) return;
    // The victim goes with it. OnDestroyed doesn't release anyone in FLY_OUT.
    target->Destroy();
    Object()->Destroy();
}

void Drone::Shield(bool on) {
    _shielded = on;
    SpecialDamageGetter::SetSafe(Object(), on);
}
// Whoever it wanted may be taken by another; if he falls out of its beam he runs again.
void Drone::Release() {
    const Ref<Hostage> victim = target ? target->Get<Hostage>() : nullptr;
    if (!victim) return;
    ObjectTrees::SetCollidersRecursively(target, true);
    // Both marks go, so NearestFree can offer him to the next drone.
    victim->kidnapped = victim->targeted = false;
}

// --- How it fights
void Drone::Attack() {
    constexpr float round = 0.4f;  // of its speed
    constexpr float turns = 0.3f;  // so often in a second it goes the other way round
    if (targetType == TargetType::PLAYER && !LivingPlayer()) return SwitchState(State::SEARCH_TARGET);
    _gun->target = target;
    // Scaled by the frame's time, so it turns about equally often at any frame rate.
    if (Random::Share() < turns * Time::Delta()) _side = -_side;
    const float away = _flight->WayTo(target).Length();
    const float reach = myMission && targetType == TargetType::PLAYER ? distHunt : distShoot;
    // With a reach of 20 it follows beyond 21 meters, backs off below 6.7 and circles in between.
    // Without a line of sight it circles at full speed, to find one sooner.
    if (away > reach + 1) _flight->Follow(target);
    else if (away < reach / 3) _flight->BackOff(target);
    else _flight->Circle(target, _gun->Sees() ? round * _side : _side);
    _flight->Climb(heightOnTarget);
    if (away <= reach + 1 && _gun->Sees()) _gun->Shoot();
    // A hostage who can be taken comes before any fight.
    if (NearestFree()) SwitchState(State::SEARCH_TARGET);
}

void Drone::Strike(bool hits) {
    if (!target) return;
    // Soldier and turret learn of the drone even from a miss; the player is only hurt by a hit.
    if (const Ref<Soldier> soldier = target->Get<Soldier>()) soldier->target = spaceShip;
    if (const Ref<Turret> turret = target->Get<Turret>()) turret->AttackedBy(this);
    if (const Ref<PlayerManager_2> player = target->Get<PlayerManager_2>(); player && hits)
        player->GetDamage(damage, nameId, "");
}

// Whoever disturbs one at its work has all of them against him who have nothing better to do.
void Drone::TurnOnPlayer() {
    const Ref<SceneObject> player = LivingPlayer();
    if (!player) return;
    // One that fights a turret turns alone. It keeps its state, so the mood has to be set by hand.
    if (targetType == TargetType::TURRET) {
        SetTarget(player, TargetType::PLAYER);
        _moods->Show(MoodOf(state, targetType));
    }
    if (targetType != TargetType::HOSTAGE && targetType != TargetType::SOLDIER) return;
    for (const Ref<Drone>& mate : allInScene) {
        // Only mates of the same mission and group that are busy with the soldier. The drone
        // itself is in the list too: if it fought the soldier it turns as well, but with a hostage
        // it goes on with its work.
        if (mate->myMission != myMission || mate->group != group) continue;
        if (mate->targetType != TargetType::SOLDIER || mate->state == State::FLY_IN) continue;
        mate->SetTarget(player, TargetType::PLAYER);
        mate->SwitchState(State::ATTACK_TARGET);
    }
}

// --- What it suffers
float Drone::Hitted(float much, const Vector3& where, const std::string& weapon) {
    constexpr float push = 0.7f;
    const Pose place{where, Quaternion::FromTo(Vector3::Up, where - Object()->Position())};
    if (hp <= 0) return 0;
    Effects::Play(_shielded ? "shield-hit" : "drone-hit", place);
    if (_shielded) return 0;
    // Before the damage is taken off, so the others turn on him even when this hit brings the
    // drone down.
    TurnOnPlayer();
    _flight->Push((Object()->Position() - where).Normalized() * push);
    hp -= much;
    // A hit of Fatal or more still ends it, but counts as nobody's kill.
    if (hp <= 0) Die(much < Fatal, where, weapon);
    return much;
}
void Drone::Die(bool isEarned, const Vector3& where, const std::string& weapon) {
    if (isEarned) {
        HamsterInvasionController::allKills++;
        Events::PlayerKill(RunningMatch::RecordOf(Relay::LocalPlayer()), _record, weapon);
    }
    const Pose pose = spaceShip->WorldPose();
    Effects::Play("drone-down", {pose.position, {}});
    if (const Ref<SceneObject> wreck = Copy("Story/DroneWreck", At(pose.position, pose.rotation))) {
        const Ref<Rigidbody> body = wreck->Get<Rigidbody>();
        // The wreck keeps the drone's speed and gets 3 meters a second more, away from where it
        // was hit.
        body->SetVelocity(_flight->Velocity() + (pose.position - where).Normalized() * 3);
        body->SetAngularVelocity(Random::InSphere() * 200);
        wreck->DestroyAfter(5);
    }
    const float ofCrab = HamsterInvasionController::data.bossDamageParaHamster;
    ParaHamster::Make(pose.position, Object()->Rotation(), ofCrab, nameId);
    Object()->Destroy();
}

void Drone::OnDestroyed() {
    // First and for every cause, as TurnOnPlayer goes through this list and must not meet one that
    // is gone.
    std::erase(allInScene, this);
    if (Destruction::Cause() != DestructionCause::Play) return;
    if (state == State::MOVE_TO_HOSTAGE || state == State::KIDNAP || state == State::FLY_UP) Release();
    if (!myMission || myMission->state != SavePeople::State::PROCESS) return;
    // Counts each drone that goes while the mission runs, also one that has flown off with its
    // victim. The check comes after the count, which it may depend on.
    myMission->killedDrones++;
    myMission->CheckMission();
}
