/*
 * Runs the turret as a state machine through SwitchState, which stops the running routine, sets
 * the cover and starts the routine of the new state. A card leads to ENABLING; Wake waits and goes
 * on to ENABLED, where OnFrame counts down between rockets at the boss. AttackedBy fills the list
 * of drones, and once Attacker finds none left in it, OnFrame ends the alarm and the waking starts
 * anew.
 */
#include "Turret.h"

#include "AimingTurret.h"
#include "Boss.h"
#include "Drone.h"
#include "Engine/Animation/FaceTarget.h"
#include "HamsterInvasionController.h"
#include "Rocket.h"

void Turret::CheckPlayerHasCard() {
    const Ref<BossFight> fight = HamsterInvasionController::Fight();
    if (!fight || fight->cards <= 0) return;
    fight->cards--;
    anim->Play("card");
    Hear("card");
    SwitchState(State::ENABLING);
}

// A drone is remembered in whatever state, but only ENABLED reacts at once; during ENABLING it is
// Wake that looks at the list when its wait is over.
void Turret::AttackedBy(const Ref<Drone>& drone) {
    if (std::ranges::find(drones, drone) == drones.end()) drones.push_back(drone);
    if (state == State::ENABLED) SwitchState(State::ATTACKED_BY_DRONE);
}

void Turret::SwitchState(State newState) {
    StopAll();
    state = newState;
    // ENABLING and ENABLED both count as open, so passing from one to the other plays no second
    // opening.
    SetOpen(state == State::ENABLED || state == State::ENABLING);
    if (state == State::ENABLING) Start(Wake());
    if (state == State::ATTACKED_BY_DRONE) Start(Alarm());
}

void Turret::OnFrame() {
    const Ref<SceneObject> boss = _isOpen ? BossShip() : nullptr;
    turret->target = boss ? std::optional(boss->Position()) : std::nullopt;
    vane->target = state == State::ATTACKED_BY_DRONE ? Attacker() : boss;
    if (state == State::ATTACKED_BY_DRONE && !vane->target) return SwitchState(State::ENABLING);
    if (state != State::ENABLED || !boss) return;
    rapidCurrent -= Time::Delta();
    if (rapidCurrent <= 0) Fire();
}

// Whoever has shot at it meanwhile makes it close again.
Routine Turret::Wake() {
    constexpr float takes = 2;
    co_await Seconds(takes);
    rapidCurrent = 0;
    SwitchState(Attacker() ? State::ATTACKED_BY_DRONE : State::ENABLED);
}

void Turret::Fire() {
    constexpr float hits = 0.7f, minute = 60;
    // Shots per minute become seconds between them: 30 gives 2. The floor of 1 prevents a division
    // by zero and caps the wait at 60.
    rapidCurrent = minute / std::max(HamsterInvasionController::data.turretRapid, 1.f);
    anim->Play("shoot");
    Hear("shoot");
    Effects::PlayOn("shot-launcher", gunBarrel);
    Rocket::Launch(gunBarrel->WorldPose(), BossShip(), Random::Share() < hits);
}

// --- Under attack
Ref<SceneObject> Turret::Attacker() {
    std::erase_if(drones, [](const Ref<Drone>& drone) { return !drone; });
    return drones.empty() ? nullptr : drones.front()->spaceShip;
}
// One sees it all the time and hears it now and then: three that call for minutes would drown the fight.
Routine Turret::Alarm() {
    constexpr int calls = 3, round = 12;
    for (int call = 0;; call++) {
        if (const Ref<SceneObject> ship = Attacker()) {
            Effects::PlayToward("turret-alarm", vane->Object()->WorldPose(), ship->Position());
            Effects::PlayOn("turret-mark", ship);
        }
        // Calls 0 to 2 sound, 3 to 11 are silent, 12 sounds again: a round takes 12 * 1.2 = 14.4
        // seconds.
        if (call % round < calls) Hear("alarm");
        co_await Seconds(1.2f);
    }
}

Ref<SceneObject> Turret::BossShip() {
    const Ref<BossFight> fight = HamsterInvasionController::Fight();
    return fight && fight->BossAI() ? fight->BossAI()->spaceShip : nullptr;
}
void Turret::SetOpen(bool open) {
    if (std::exchange(_isOpen, open) == open) return;
    cover->Play(open ? "open" : "close");
    Hear(open ? "open" : "close");
}
void Turret::Hear(const std::string& what) const {
    Sounds::PlayAt(Sound::Find("story/turret/" + what), Object()->Position() + Vector3::Up);
}
