/*
 * Runs the flagship from its first shot to its sinking. While in COMBAT, each frame steers it
 * between waypoints and counts down two timers, which start volleys as routines. Damage comes in
 * through Hitted, which may call drones or end in Die. SwitchState stops whatever routine still
 * runs, so anything that is to outlast a change must be started after it. SetupSpecs has to come
 * before the fight, since without hp no hit counts.
 */
#include "Boss.h"

#include "Attacker.h"
#include "Drone.h"
#include "Engine/Data/Localization.h"
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Rooms/Relay.h"
#include "Events.h"
#include "HamsterInvasionController.h"
#include "KillingInfo.h"
#include "Life.h"
#include "LightsOut.h"
#include "ParaHamster.h"
#include "RunningMatch.h"
#include "SpecialDamageGetter.h"
#include "Walls.h"

void Boss::OnCreated() {
    nameId = Attacker::Name(Object());
    _record = Attacker::Record(nameId, Localization::Text("story.boss.name"));
    SpecialDamageGetter::HearAll(Object(), {this, &Boss::TakeHit});
    _moods->Show("quiet");
}

void Boss::SetupSpecs() {
    const HamsterAttackData& data = HamsterInvasionController::data;
    hp = data.bossHp;
    // Rising order, so that back() is the barrier reached first. With 1000 hp they lie at 200,
    // 400, 600 and 800, and 800 is used up first.
    hpBarriers = {hp * 0.2f, hp * 0.4f, hp * 0.6f, hp * 0.8f};
    rapidHamsters = data.bossRapidHamsters;
    rapidParaHamsters = data.bossRapidParaHamsters;
    damageHamsters = data.bossDamageHamster;
    damageParaHamsters = data.bossDamageParaHamster;
    damageFromTurrets = data.turretDamage;
}

void Boss::SwitchState(State newState) {
    StopAll();
    state = newState;
    // LaunchDrones may have been stopped before it could open the ship again. The state is already
    // set here, as the mood and the safety are chosen by it.
    SetImmortal(false);
    if (newState != State::COMBAT) return;
    rapidHamstersCur = rapidHamsters;
    // Half a pause, so the gliders' first volley doesn't wait the full time: with 9 and 17 seconds
    // they come after 8.5, the thrown crabs after 9.
    rapidParaHamstersCur = rapidParaHamsters / 2;
    ChooseWaypoint();
}
void Boss::SetImmortal(bool on) {
    immortal = on;
    // Outside COMBAT it is safe whatever is asked for, so SetImmortal(false) opens it only in a
    // fight.
    SpecialDamageGetter::SetSafe(Object(), on || state != State::COMBAT);
    _moods->Show(state == State::DIED ? "dead" : state != State::COMBAT ? "quiet" : on ? "closed" : "fighting");
}

// --- How it moves
void Boss::ChooseWaypoint() {
    std::vector<Ref<SceneObject>> all;
    if (waypointsParent) all = waypointsParent->Children();
    targetWaypoint = all.empty() ? nullptr : all[size_t(Random::Between(0, int(all.size())))];
}
void Boss::Cruise() {
    constexpr float there = 3;
    const Vector3 here = Object()->Position(), way = targetWaypoint ? targetWaypoint->Position() - here : Vector3();
    _flight->course = way.Normalized() * ShipFlight::SpeedTo(way.Length(), flySpeedHor, distToSlowdown);
    // The next point is chosen 3 meters before this one. Without any target the way is zero, so
    // the ship stands still and looks for a point again each frame.
    if (way.Length() < there) ChooseWaypoint();
    if (const Ref<SceneObject>& me = Life::Mine().body) _flight->heading = me->Position() - here;
}

void Boss::OnFrame() {
    if (state != State::COMBAT) return;
    Cruise();
    // Both timers stand still while it is closed or the player is out, and go on later with what
    // was left.
    if (immortal || !Life::Mine().IsOn()) return;
    const auto isDue = [](float& left, float pause) {
        if ((left -= Time::Delta()) > 0) return false;
        left = pause;
        return true;
    };
    // Kept, so that LaunchDrones can break off a volley that is under way.
    if (isDue(rapidHamstersCur, rapidHamsters)) _hamsters = Start(ShootHamsters());
    if (isDue(rapidParaHamstersCur, rapidParaHamsters)) _paraHamsters = Start(ShootParaHamsters());
}

// --- How it fights
static constexpr int volley = 5;

// One hears the spring being wound before the first one flies.
Routine Boss::ShootHamsters() {
    constexpr float winds = 1, pause = 0.7f;
    Effects::PlayOn("flagship-winds", gunBarrel);
    co_await Seconds(winds);
    for (int left = volley; left > 0; left--) {
        SpawnHamster();
        co_await Seconds(pause);
    }
}
Routine Boss::ShootParaHamsters() {
    constexpr float pause = 0.6f;
    for (int left = volley; left > 0; left--) {
        SpawnParaHamster();
        co_await Seconds(pause);
    }
}

// In a high curve, to where it has some meters left to run. A ring on the ground says where.
void Boss::SpawnHamster() {
    constexpr float wide = 6, quick = 20, high = 3;  // meters around him; meters a second; what it may land on
    const Ref<SceneObject>& me = Life::Mine().body;
    if (!me) return;
    const Vector3 from = gunBarrel->Position(), aside = Random::InSphere() * wide;
    const Vector3 over = me->Position() + Vector3{aside.x, high, aside.z};
    // The ray begins 3 meters above the player's height and ends 3 below it. If it meets nothing,
    // the crab aims at his own height, and no ring is shown.
    const std::optional<Hit> ground = Physics::Ray(over, -Vector3::Up, high * 2, Walls::Layers());
    const Vector3 way = (ground ? ground->point : over - Vector3::Up * high) - from;
    const float takes = std::max(way.Length() / quick, 1.f);
    const Ref<SceneObject> crab = Copy("Story/Hamster", At(from, Quaternion::Look({way.x, 0, way.z})));
    if (!crab) return;
    const Ref<EvilGrenade> bomb = crab->Get<EvilGrenade>();
    bomb->damage = damageHamsters;
    bomb->owner = nameId;
    // Flying for t seconds covers v * t + g * t * t / 2, and solved for v that gives this line.
    // Over 40 level meters it takes 2 seconds: 20 meters a second along, and upwards as much as
    // gravity takes away in one second. Near targets still get a full second, which keeps the
    // curve high.
    bomb->Launch(way / takes - Physics::Gravity() * (takes / 2));
    Effects::Play("flagship-throws", {from, gunBarrel->Rotation()});
    if (ground) Effects::Play("crab-lands", {ground->point, Quaternion::FromTo(Vector3::Up, ground->normal)});
}
void Boss::SpawnParaHamster() {
    constexpr float faster = 1.5f, higher = 1.3f;
    if (paraHamstersPoints.empty()) return;
    const Ref<SceneObject>& point = paraHamstersPoints[size_t(Random::Between(0, int(paraHamstersPoints.size())))];
    const Ref<ParaHamster> crab = ParaHamster::Make(point->Position(), point->Rotation(), damageParaHamsters, nameId);
    if (!crab) return;
    crab->speed *= faster;
    crab->speedUp *= higher;
}

Routine Boss::LaunchDrones(int count) {
    constexpr int groups = 3;
    // Closed for four seconds in all: one before each of the three groups and one after the last.
    // Volleys under way are broken off, and the timers wait in OnFrame.
    SetImmortal(true);
    _hamsters.Stop();
    _paraHamsters.Stop();
    for (int group = 0; group < groups; group++) {
        co_await Seconds(1);
        for (int left = count; left > 0; left--) SpawnDrone(group);
    }
    co_await Seconds(1);
    SetImmortal(false);
}
void Boss::SpawnDrone(int group) {
    constexpr float wide = 2, faster = 1.4f;
    const Vector3 place = _bay->Position() + Random::InSphere() * wide;
    const Ref<SceneObject> made = Copy("Story/Drone", At(place, Object()->Rotation()));
    if (!made) return;
    const Ref<Drone> drone = made->Get<Drone>();
    // The group is also the index of the turret that the drone goes for, so it must be set before
    // the search begins.
    drone->group = group;
    drone->SetupSpecs(faster);
    drone->SwitchState(Drone::State::SEARCH_TARGET);
}

// --- What it suffers
void Boss::TurretAttack(const Vector3& hitPoint) { Hitted(damageFromTurrets, hitPoint); }

// What is heavier than a turret's shot rings off its armor, and four fifths of it are lost.
float Boss::Hitted(float damage, const Vector3& where, const std::string& weapon) {
    constexpr float heavy = 5;
    constexpr int waves[] = {3, 3, 2, 1};  // drones for each turret, by how many barriers are left
    const Pose place{where, Quaternion::FromTo(Vector3::Up, where - spaceShip->Position())};
    if (hp <= 0 || state != State::COMBAT) return 0;
    if (immortal) {
        Effects::Play("shield-hit", place);
        return 0;
    }
    // With 28 from a turret, a hit of 28 counts in full, while one of 30 counts as 6. TurretAttack
    // passes just the limit and so never glances.
    const bool glances = damage > damageFromTurrets;
    Effects::Play(glances ? "hull-rings" : "hull-chips", place);
    if (glances) damage /= heavy;
    hp -= damage;
    if (hp <= 0) Die(weapon);
    else if (!hpBarriers.empty() && hp < hpBarriers.back()) {
        // One hit uses up one barrier, even if it falls below two; the next hit then takes the
        // other. Popping first keeps the index within 0 to 3: the waves bring 1, 2, 3 and 3 drones
        // a group, thus 3, 6, 9 and 9 in all.
        hpBarriers.pop_back();
        Effects::Play("hull-bursts", place);
        Start(LaunchDrones(waves[hpBarriers.size()]));
    }
    return damage;
}

void Boss::Die(const std::string& weapon) {
    // This must come before Sink is started, as it stops all routines.
    SwitchState(State::DIED);
    spaceShip->Add<LightsOut>();
    Start(Sink());
    KillingInfo::lastHit = KillingInfo::TypeKill::Flagship;
    Events::PlayerKill(RunningMatch::RecordOf(Relay::LocalPlayer()), _record, weapon);
    if (const Ref<BossFight> fight = HamsterInvasionController::Fight()) fight->EndFight();
}
Routine Boss::Sink() {
    constexpr int explosions = 30;
    constexpr float wide = 10;                                // meters: from its middle to where it bursts,
    constexpr float keel = 10, lies = 2;                      // to its lowest part, and how high it still looks out
    constexpr float falls = 1.2f, fastest = 8, sinks = 1.5f;  // meters a second, more with each explosion; in the water
    constexpr float shortest = 0.1f, longest = 0.9f;          // seconds between two: evenly they would tick
    const float water = Surroundings::OfScene().waterLevel;
    bool swims = false;
    _flight->heading = {};
    for (int i = 0; i < explosions; i++) {
        // Height and depth are folded to their positive side in the ship's own space, so it bursts
        // above its middle and on one face, not underneath or behind.
        const Vector3 here = spaceShip->Position(), out = Object()->DirectionToLocal(Random::InSphere()).Normalized();
        const Vector3 toPlayer = Object()->DirectionToWorld({out.x, std::abs(out.y), std::abs(out.z)});
        Effects::Play("hull-bursts", {here + toPlayer * wide, {}});
        // The fifth step after the first falls at 6 meters a second, the sixth at 7.2, and from
        // the seventh on it stays at 8.
        _flight->course = Vector3::Up * -std::min(falls * float(i), fastest);
        if (here.y < water + keel) {
            if (!std::exchange(swims, true)) Effects::Play("flagship-splash", {{here.x, water, here.z}, {}});
            // Once the keel is in the water this replaces the fall: slowly down until the middle
            // is 2 meters above the surface, then it lies still while the remaining explosions go
            // on.
            _flight->course = Vector3::Up * (here.y > water + lies ? -sinks : 0);
        }
        co_await Seconds(Random::Between(shortest, longest));
    }
}
