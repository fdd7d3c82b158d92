/*
 * Lets a soldier fight drones while his mission has them. In ATTACK_TARGET OnFrame runs Fight,
 * which picks a ship, keeps him walking between waypoints and spends his ammo, and then
 * AimAtTarget, which uses the target just chosen. When no drones are left, ChooseTarget itself
 * ends the fight through SwitchState, whose Greet reads from the mission how it went.
 */
#include "Soldier.h"

#include "AimingTurret.h"
#include "BotEyes.h"
#include "Drone.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Navigation/NavigationAgent.h"
#include "Life.h"
#include "ObjectTrees.h"
#include "SavePeople.h"
#include "ShotSound.h"
#include "Walls.h"
#include "Waypoints.h"
#include "WeaponController.h"

Ref<SavePeople> Soldier::Mission() const { return Object()->GetAbove<SavePeople>(); }

void Soldier::OnCreated() {
    allInScene.push_back(this);
    ammoCurrent = ammoDefault;
    if (const Ref<SceneObject> taken = WeaponTemplatesLoader::SpawnWeaponTemplate(weapon, weaponPoint)) {
        _gun = taken->Get<WeaponController>();
        anim->Choose("weapon", ModelData::Find(weapon)->hold);
    }
    anim->Set("shop", 1);  // stands at ease
}

void Soldier::SwitchState(State newState) {
    // A reload cut off here doesn't refill the ammo, so the next try to shoot starts another.
    StopAll();
    const State before = std::exchange(state, newState);
    target = state == State::LOOK_AT_PLAYER ? Life::Mine().body : nullptr;
    nav->SetStopped(true);
    anim->Set("shop", state != State::ATTACK_TARGET);
    if (state == State::ATTACK_TARGET) Walk();
    else if (before == State::ATTACK_TARGET) Greet();
}

void Soldier::OnFrame() {
    if (state == State::ATTACK_TARGET) Fight();
    AimAtTarget();
}

// Whoever stands before his nose is not looked up and down, and while he reloads he looks at his hands.
void Soldier::AimAtTarget() {
    constexpr float nose = 1.2f;
    aim->target.reset();
    if (target && !IsReloading()) {
        const Vector3 place = target == Life::Mine().body ? BotEyes::ChestOf(target) : target->Position();
        const Vector3 way = place - Object()->Position();
        if (Vector3{way.x, 0, way.z}.Length() > nose) aim->target = place;
    }
    // Agent and aim could pull him in different directions, so the agent turns him only while
    // there is nothing to aim at.
    nav->updateRotation = !aim->target;
}

void Soldier::Fight() {
    constexpr float farthest = 25, there = 2;
    if (!target || Vector3::Distance(target->Position(), Object()->Position()) > farthest) ChooseTarget();
    // ChooseTarget may just have ended the fight and made the player the target, at whom he must
    // not shoot.
    if (state != State::ATTACK_TARGET) return;
    // ChooseTarget sets `_chosen` along with `target`, so a difference means that the target was
    // set from elsewhere. The exchange takes it over, and he flinches only once for it.
    const bool wasShotAt = target && std::exchange(_chosen, target) != target;  // by that one
    if (wasShotAt) {
        anim->Trigger("HitFront");
        Call("there");
    }
    if (nav->RemainingDistance() < there) Walk();
    if (rapidCurrent > 0) {
        rapidCurrent -= Time::Delta();
    } else if (MayShoot()) {
        rapidCurrent = rapidDefault;
        // The pause starts in either case; that the ammo is used up is noticed only when he would
        // shoot.
        if (ammoCurrent > 0) Shoot();
        else _reloading = Start(Reload());
    }
}

void Soldier::Walk() {
    nav->SetDestination(Waypoints::Any(waypointsParent, Object()->Position()));
    nav->SetStopped(false);
}

// Those that wait for their turn are no target yet, but he waits for them.
void Soldier::ChooseTarget() {
    target = nullptr;
    const Ref<SavePeople> mission = Mission();
    std::vector<Ref<Drone>> drones = mission ? mission->Drones() : std::vector<Ref<Drone>>();
    std::erase_if(drones, [](const Ref<Drone>& drone) { return !drone; });
    // No drone left at all ends the fight. If some only wait, he stays without a target, and Fight
    // asks again in the next frame.
    if (drones.empty()) return SwitchState(State::LOOK_AT_PLAYER);
    const auto waits = [](const Ref<Drone>& drone) {
        return !drone->Object()->IsActive() || drone->Now() == Drone::State::IDLE;
    };
    std::erase_if(drones, waits);
    if (drones.empty()) return;
    target = _chosen = drones[size_t(Random::Between(0, int(drones.size())))]->spaceShip;
    Call("there");
}

bool Soldier::MayShoot() const {
    constexpr float steady = 3;  // degrees
    const Ref<Drone> drone = target ? target->GetAbove<Drone>() : nullptr;
    if (!_gun || IsReloading() || !drone || drone->Now() == Drone::State::IDLE) return false;
    const Vector3 way = target->Position() - rotator_arms->Position();
    const bool hasAimed = way.Length() <= shootDistance && Vector3::Angle(way, rotator_arms->Forward()) < steady;
    return hasAimed && !Walls::Between(rotator_arms->Position(), target->Position());
}

// Past it, but near.
void Soldier::Shoot() {
    constexpr float nearest = 1.2f, farthest = 2, beyond = 2;
    ammoCurrent--;
    const Ref<SceneObject> muzzle = ObjectTrees::FindTransform(_gun->Object(), "FirePoint");
    const Vector3 way = target->Position() - muzzle->Position();
    // The cross product stands at right angles to the shot, so the tracer passes the ship's middle
    // at 1.2 to 2 meters. It ends at twice the distance, and there twice as far aside.
    const Vector3 aside = Vector3::Cross(way, Random::InSphere()).Normalized() * Random::Between(nearest, farthest);
    anim->Play("Shoot_" + std::to_string(int(anim->Get("weapon"))));
    Effects::PlayOn(_gun->flash, muzzle);
    Effects::PlayToward(_gun->tracer, muzzle->WorldPose(), muzzle->Position() + (way + aside) * beyond);
    ShotSound::Play(*_gun, muzzle->Position());
}

Routine Soldier::Reload() {
    constexpr float takes = 2.5f;
    anim->Set("reloadTime", takes);
    anim->Trigger("reload");
    Call("reload");
    co_await Seconds(takes);
    ammoCurrent = ammoDefault;
}

// It went well, or it didn't.
void Soldier::Greet() {
    const bool isWon = Mission() && Mission()->state == SavePeople::State::WIN;
    anim->Play(isWon ? "cheer" : "shrug");
    Call(isWon ? "won" : "lost");
}

void Soldier::Call(const std::string& what) {
    constexpr double quiet = 5;
    // A call that comes too early is dropped, not kept for later: a cheer within 5 seconds of
    // "there" is seen but not heard.
    if (Time::Now() < _calls) return;
    _calls = Time::Now() + quiet;
    Sounds::PlayAt(Sound::Find("story/soldier/" + what), Object()->Position() + Vector3::Up);
}
