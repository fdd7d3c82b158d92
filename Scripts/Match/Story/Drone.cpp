#include "Drone.h"

#include "Attacker.h"
#include "Engine/Data/Localization.h"
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Objects/Destruction.h"
#include "Events.h"
#include "GlobalVariables.h"
#include "HamsterInvasionController.h"
#include "Hostage.h"
#include "ObjectTrees.h"
#include "ParaHamster.h"
#include "PlayerManager_2.h"
#include "RunningMatch.h"
#include "Soldier.h"
#include "SpecialDamageGetter.h"
#include "Turret.h"
#include "Walls.h"

static Vector3 Level(const Vector3& way) { return {way.x, 0, way.z}; }
static bool IsFree(const Ref<Hostage>& one) { return one && !one->kidnapped && !one->targeted; }
static Ref<SceneObject> LivingPlayer() { return GlobalVariables::isDead ? nullptr : GlobalVariables::myPlayer; }

void Drone::OnCreated() {
    myMission = HamsterInvasionController::HasFightBegun() ? nullptr : Object()->GetAbove<SavePeople>();
    nameId = Attacker::Name(Object());
    _record = std::make_shared<VirtualPlayer>();
    _record->Id = "Drone#" + std::to_string(nameId), _record->Nickname = Localization::Text("story.drone"), _record->PlayerType = PlayerType::Bot;
    _post = _targetWas = Object()->Position();
    for (const Ref<SpecialDamageGetter>& part : Object()->GetAllBelow<SpecialDamageGetter>())
        part->onHitted.Add({this, [this](float& much, const Vector3& where, const std::string& weapon) { much = Hitted(much, where, weapon); }});
    _gun->onShot.Add({this, &Drone::Strike});
    allInScene.push_back(this);
    SwitchState(State::IDLE);
}

void Drone::SetupSpecs() {
    const HamsterAttackData& data = HamsterInvasionController::data;
    hp = data.droneHp;
    flySpeedHor = data.droneSpeed;
    flySpeedVer = data.droneSpeed / 3;
    damage = data.droneDamage;
    _gun->shootingAccuracy = data.droneAccuracy;
    _gun->rapidDefault = data.droneRapid;
}

void Drone::SetTarget(const Ref<SceneObject>& newTarget, TargetType kind) {
    target = newTarget, targetType = kind;
    if (target) _targetWas = target->Position();
}

static std::string MoodOf(Drone::State state) {
    switch (state) {
        case Drone::State::IDLE:
            return "quiet";
        case Drone::State::ATTACK_TARGET:
            return "angry";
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
    StopAll();
    _gun->HoldFire();
    _flight->course = {};
    state = newState;
    _moods->Show(MoodOf(newState));
    if (newState == State::SEARCH_TARGET) Start(Search());
    if (newState == State::FLY_IN) {
        const Vector3 base = kidnapToBase ? Level(kidnapToBase->Position() - _post).Normalized() : Object()->Forward();
        Object()->SetPosition(Vector3{_post.x, Ground(), _post.z} + (base + Vector3::Up) * heightOnStart);
    }
    if (newState == State::KIDNAP) {
        target->Get<Hostage>()->kidnapped = true;
        ObjectTrees::SetCollidersRecursively(target, false);
    }
}

void Drone::CarryOff(const Ref<SceneObject>& somebody) {
    SetTarget(somebody, TargetType::HOSTAGE);
    SwitchState(State::KIDNAP);
    somebody->Get<Hostage>()->SwitchState(Hostage::State::KIDNAPPED);
    SwitchState(State::FLY_UP);
}

// --- Where it flies
float Drone::Ground() const {
    constexpr float high = 60;
    if (myMission) return myMission->Ground();
    const Vector3 here = Object()->Position();
    const std::optional<Hit> below = Physics::Ray(here, -Vector3::Up, high, Walls::Layers());
    return std::max(below ? below->point.y : here.y - high, Surroundings::OfScene().waterLevel);
}
// Above the houses that stand in its way, now or in a second. Below what is higher, such as a crane, it flies through.
float Drone::FreeHeight() const {
    constexpr float high = 12, clear = 2.4f, none = -1000;
    float free = none;
    for (const Vector3& place : {Object()->Position(), Object()->Position() + Level(_flight->Velocity())})
        if (const std::optional<Hit> top = Physics::Ray({place.x, Ground() + high, place.z}, -Vector3::Up, high, Walls::Layers()))
            free = std::max(free, top->point.y + clear);
    return free;
}
// Its mates, and what it would fly against.
void Drone::KeepClear() {
    constexpr float wide = 4.5f, hull = 1, far = 4;
    const Vector3 here = Object()->Position(), way = _flight->Velocity();
    for (const Ref<Drone>& other : allInScene) {
        const Vector3 apart = here - other->Object()->Position();
        if (other != this && apart.Length() < wide) _flight->course += Level(apart).Normalized() * (wide - apart.Length());
    }
    if (const std::optional<Hit> wall = Physics::SphereCast(here, hull, way.Normalized(), far, Walls::Layers()))
        _flight->course += Level(wall->normal) * (flySpeedHor * (1 - wall->distance / far) * 2);
}
Vector3 Drone::WayTo(const Ref<SceneObject>& other) const { return Level(other->Position() - Object()->Position()); }

// To a height over the ground, or higher where something is in the way.
void Drone::Climb(float height, float speed) {
    constexpr float soft = 1.5f;  // shares of the way in a second
    const float missing = std::max(Ground() + height, FreeHeight()) - Object()->Position().y;
    _flight->course.y = Clamp(missing * soft, -speed, speed);
}

// It goes along with whoever walks, so that nobody simply outruns it.
void Drone::MoveToTarget(bool inverse) {
    constexpr float soft = 3;
    const Vector3 way = WayTo(target), pace = Level(target->Position() - _targetWas) / std::max(Time::Delta(), 0.001f);
    const float speed = std::min(ShipFlight::SpeedTo(way.Length(), flySpeedHor, distToSlowdown), way.Length() * soft);
    _targetWas = target->Position();
    _flight->course = way.Normalized() * (inverse ? -speed : speed) + (pace.Length() < flySpeedHor ? pace : Vector3());
    _flight->heading = way;
}

void Drone::OnFrame() {
    if (hp <= 0) return;
    const auto holds = [this] { return state == State::KIDNAP || state == State::FLY_UP || state == State::FLY_OUT; };
    if ((holds() || state == State::MOVE_TO_HOSTAGE || state == State::ATTACK_TARGET) && !target) SwitchState(State::SEARCH_TARGET);
    else if (state == State::FLY_IN) FlyIn();
    else if (state == State::MOVE_TO_HOSTAGE) Fetch();
    else if (state == State::ATTACK_TARGET) Attack();
    else if (state == State::FLY_UP) FlyUp();
    else if (state == State::FLY_OUT) FlyOut();
    else if (state == State::SEARCH_TARGET) Climb(heightOnTarget, flySpeedVer);
    if (!holds() && state != State::IDLE) KeepClear();  // it may just have begun to pull: then it stays where it is
}

void Drone::FlyIn() {
    constexpr float there = 1.5f, hurries = 0.7f;
    const Vector3 way = Vector3{_post.x, std::max(Ground() + heightOnTarget, FreeHeight()), _post.z} - Object()->Position();
    _flight->course = way.Normalized() * std::max(flySpeedHor, way.Length() * hurries);
    _flight->heading = way;
    if (way.Length() < there) SwitchState(State::SEARCH_TARGET);
}

// --- Whom it wants
Routine Drone::Search() {
    target = nullptr;
    Shield(false);
    co_await Seconds(Random::Between(0.2f, 0.4f));
    if (const Ref<Hostage> somebody = NearestFree()) {
        somebody->targeted = true;
        SetTarget(somebody->Object(), TargetType::HOSTAGE);
        SwitchState(State::MOVE_TO_HOSTAGE);
        co_return;
    }
    ChooseFoe();
    if (target) SwitchState(State::ATTACK_TARGET);
}
Ref<Hostage> Drone::NearestFree() const {
    Ref<Hostage> nearest;
    if (!myMission) return nearest;
    for (const Ref<Hostage>& one : myMission->Hostages())
        if (IsFree(one) && (!nearest || WayTo(one->Object()).Length() < WayTo(nearest->Object()).Length())) nearest = one;
    return nearest;
}
void Drone::ChooseFoe() {
    if (!HamsterInvasionController::HasFightBegun()) {
        const Ref<Soldier> soldier = myMission ? myMission->Ally() : nullptr;
        return soldier ? SetTarget(soldier->Object(), TargetType::SOLDIER) : SetTarget(LivingPlayer(), TargetType::PLAYER);
    }
    const std::vector<Ref<Turret>>& turrets = HamsterInvasionController::Fight()->Turrets();
    const Ref<Turret> turret = size_t(group) < turrets.size() ? turrets[size_t(group)] : nullptr;
    if (turret && turret->Now() == Turret::State::ENABLED) SetTarget(turret->Object(), TargetType::TURRET);
    else SetTarget(LivingPlayer(), TargetType::PLAYER);
}

// --- How it takes somebody
void Drone::Fetch() {
    constexpr float nearly = 0.5f;
    MoveToTarget(false);
    Climb(heightOnTarget, flySpeedVer);
    const float low = std::max(Ground() + heightOnTarget, FreeHeight()) + nearly;
    if (WayTo(target).Length() <= distToKidnap && Object()->Position().y <= low) SwitchState(State::KIDNAP);
}
void Drone::OnAfterUpdates() {
    if (_lamp && targetType == TargetType::HOSTAGE && target) _lamp->LookAt(target->Position() + Vector3::Up, Object()->Forward());
    if (!target || hp <= 0) return;
    if (state == State::KIDNAP) {
        const Vector3 way = Object()->Position() - Vector3::Up * distHostageToShip - target->Position();
        target->SetPosition(target->Position() + way.Normalized() * std::min(way.Length(), speedKidnap * Time::Delta()));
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
    const float height = Object()->Position().y - Ground();
    if (!_shielded && height > heightFlyToBase / 3) {
        Shield(true);
        _moods->Show("fleeing");
        if (myMission) HamsterInvasionController::allKidnapped++, myMission->kidnappedPeople++, myMission->CheckMission();
    }
    _flight->course = Vector3::Up * (flySpeedVer * (_shielded ? hurries : 1));
    if (height >= heightFlyToBase) SwitchState(State::FLY_OUT);
}
void Drone::FlyOut() {
    constexpr float there = 50, fastest = 45, far = 250;
    const Vector3 away = Object()->Forward() * far, way = kidnapToBase ? kidnapToBase->Position() - Object()->Position() : away;
    _flight->heading = way;
    _flight->course = way.Normalized() * std::min(fastest, _flight->Velocity().Length() + flySpeedHor);
    const bool isGone = kidnapToBase ? way.Length() <= there : Level(Object()->Position() - _post).Length() > far;
    if (!isGone) return;
    target->Destroy();
    Object()->Destroy();
}

void Drone::Shield(bool on) {
    _shielded = on;
    for (const Ref<SpecialDamageGetter>& part : Object()->GetAllBelow<SpecialDamageGetter>()) part->isSafe = on;
}
// Whoever falls out of its beam runs again, and may be taken again.
void Drone::Release() {
    const Ref<Hostage> victim = target ? target->Get<Hostage>() : nullptr;
    if (!victim) return;
    ObjectTrees::SetCollidersRecursively(target, true);
    victim->kidnapped = victim->targeted = false;
}

// --- How it fights
void Drone::Attack() {
    constexpr float round = 0.4f, turns = 0.3f;  // share of its speed; how often in a second it goes the other way round
    if (targetType == TargetType::PLAYER && !LivingPlayer()) return SwitchState(State::SEARCH_TARGET);
    _gun->target = target;
    const float away = WayTo(target).Length();
    if (away > distShoot + 1) MoveToTarget(false);
    else if (away < distShoot / 3) MoveToTarget(true);
    else {
        if (Random::Share() < turns * Time::Delta()) _side = -_side;
        _flight->heading = WayTo(target);
        _flight->course = Vector3::Cross(Vector3::Up, WayTo(target)).Normalized() * (_side * flySpeedHor * (_gun->Sees() ? round : 1));
    }
    Climb(heightOnTarget, flySpeedVer);
    if (away <= distShoot + 1 && _gun->Sees()) _gun->Shoot();
    if (NearestFree()) SwitchState(State::SEARCH_TARGET);
}

void Drone::Strike(bool hits) {
    if (!target) return;
    if (const Ref<Soldier> soldier = target->Get<Soldier>()) soldier->target = spaceShip;
    if (const Ref<Turret> turret = target->Get<Turret>()) turret->AttackedBy(this);
    if (const Ref<PlayerManager_2> player = target->Get<PlayerManager_2>(); player && hits) player->GetDamage(damage, nameId, "");
}

// Whoever disturbs one at its work has all of them against him who have nothing better to do.
void Drone::TurnOnPlayer() {
    const Ref<SceneObject> player = LivingPlayer();
    if (!player) return;
    if (targetType == TargetType::TURRET) SetTarget(player, TargetType::PLAYER);
    if (targetType != TargetType::HOSTAGE && targetType != TargetType::SOLDIER) return;
    for (const Ref<Drone>& mate : allInScene) {
        if (mate->myMission != myMission || mate->group != group || mate->targetType != TargetType::SOLDIER || mate->state == State::FLY_IN) continue;
        mate->SetTarget(player, TargetType::PLAYER);
        mate->SwitchState(State::ATTACK_TARGET);
    }
}

// --- What it suffers
float Drone::Hitted(float much, const Vector3& where, const std::string& weapon) {
    constexpr float push = 0.7f;
    if (_shielded || hp <= 0) return 0;
    TurnOnPlayer();
    _flight->Push((Object()->Position() - where).Normalized() * push);
    Effects::Play("drone-hit", {where, Quaternion::FromTo(Vector3::Up, where - Object()->Position())});
    hp -= much;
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
        body->SetVelocity(_flight->Velocity() + (pose.position - where).Normalized() * 3);
        body->SetAngularVelocity(Random::InSphere() * 200);
        wreck->DestroyAfter(5);
    }
    ParaHamster::Make(pose.position, Object()->Rotation(), HamsterInvasionController::data.bossDamageParaHamster, nameId);
    Object()->Destroy();
}

void Drone::OnDestroyed() {
    std::erase(allInScene, this);
    if (Destruction::Cause() != DestructionCause::Play) return;
    if (state == State::KIDNAP || state == State::FLY_UP) Release();
    if (!myMission || myMission->state != SavePeople::State::PROCESS) return;
    myMission->killedDrones++;
    myMission->CheckMission();
}
