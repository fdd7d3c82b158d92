/*
 * Runs one rescue from its start to a win or a failure. StartMission sets everybody in motion and
 * lets SendDrones bring the drones in one by one; from then on `killedDrones` and
 * `kidnappedPeople` are counted from outside, and CheckMission decides by them. Win, Fail and
 * LeaveMission all pass through End, and CheckMission and LeaveMission do nothing outside PROCESS,
 * so a mission is decided once.
 */
#include "SavePeople.h"

#include <algorithm>

#include "BattleController.h"
#include "ConfigurationValues.h"
#include "Drone.h"
#include "Engine/Data/Localization.h"
#include "HamsterInvasionController.h"
#include "Hostage.h"
#include "Soldier.h"

using Director = HamsterInvasionController;

static void Say(const std::string& key) { HamsterInvasionController::onSay(Localization::Text(key)); }

void SavePeople::PrepareMission() {
    if (std::exchange(_prepared, true)) return;
    drones = Object()->GetAllBelow<Drone>();
    hostages = Object()->GetAllBelow<Hostage>();
    soldier = Object()->GetBelow<Soldier>();
}

void SavePeople::StartMission() {
    if (std::exchange(_begun, true)) return;
    PrepareMission();
    Director::currentMission = this;
    state = State::PROCESS;
    for (const Ref<Hostage>& one : hostages)
        if (one) one->SwitchState(Hostage::State::PANIC_RUN);
    if (soldier) soldier->SwitchState(Soldier::State::ATTACK_TARGET);
    Say(textStartMission);
    _wave = Start(SendDrones());
}
// So many that one can still tell what each of them does. Whoever has got away with somebody doesn't count.
bool SavePeople::HasRoomInTheAir() const {
    constexpr int most = 5;
    const auto fights = [](const Ref<Drone>& one) { return one && one->Object()->IsActive() && !one->IsShielded(); };
    return std::ranges::count_if(drones, fights) < most;
}
Routine SavePeople::SendDrones() {
    for (size_t i = 0; i < drones.size(); i++) {
        if (!drones[i]) continue;
        co_await Seconds(i == 0 ? 1 : 1 + 2 * Random::Share());
        while (!HasRoomInTheAir()) co_await Seconds(0.5f);
        // The waits take seconds, in which this drone may have been destroyed.
        if (!drones[i]) continue;
        drones[i]->Object()->SetActive(true);
        drones[i]->SetupSpecs();
        drones[i]->SwitchState(Drone::State::FLY_IN);
    }
}

void SavePeople::CheckMission() {
    if (state != State::PROCESS) return;
    // Asked first, so that the mission is lost when the last hostage and the last drone go
    // together. With 3 people and 3 kidnapped nobody remains; a mission without hostages fails at
    // its first check.
    if (Remaining() <= 0) Fail();
    else if (killedDrones >= int(drones.size())) Win();
}
void SavePeople::Win() {
    Director::allSaved += Remaining();
    Director::allCards++;
    if (const Ref<BaseMatchController> match = BattleController::GetController())
        match->TotalExp += ConfigurationValues::GetConfigIntByPlatform("ExpForWave");
    if (const Ref<BossFight> fight = Director::Fight()) fight->cards++;
    // Whoever is still held is left out: IDLE would start Thank, whose Fall would drop him
    // although a drone has him.
    for (const Ref<Hostage>& one : hostages)
        if (one && !one->kidnapped) one->SwitchState(Hostage::State::IDLE);
    Say(textCompleteKey);
    End(State::WIN);
}
// One after the other, or all of them and the crabs that they let out
// would be a single noise. Those that carry somebody are out of reach.
static Routine Burst(std::vector<Ref<Drone>> drones) {
    // The list is taken by value, since the routine lives on after the call and must not lean on
    // the caller's vector.
    constexpr float shortest = 0.2f, longest = 0.6f;  // seconds
    for (const Ref<Drone>& drone : drones) {
        if (!drone || !drone->Object()->IsActive() || drone->Aim() == Drone::TargetType::HOSTAGE) continue;
        drone->Hitted(Drone::Fatal, drone->spaceShip->Position());
        co_await Seconds(Random::Between(shortest, longest));
    }
}
void SavePeople::Fail() {
    // Ends the mission before the drones go, so no more are sent, and a CheckMission that comes
    // while they burst returns at once.
    End(State::FAIL);
    for (const Ref<Drone>& drone : drones)
        if (drone && !drone->Object()->IsActive()) drone->Object()->Destroy();  // it had not come yet
    Start(Burst(drones));
    if (soldier) soldier->SwitchState(Soldier::State::LOOK_AT_PLAYER);
    Say(textFailKey);
}

void SavePeople::LeaveMission() {
    if (state != State::PROCESS) return;
    // Giving up with 1 of 4 already carried off adds the other 3.
    Director::allKidnapped += Remaining();
    End(State::FAIL);
    for (const Ref<Drone>& drone : drones)
        if (drone) drone->Object()->Destroy();
    for (const Ref<Hostage>& one : hostages)
        if (one) one->Object()->Destroy();
    if (soldier) soldier->SwitchState(Soldier::State::LOOK_AT_PLAYER);
}

void SavePeople::Stop() {
    _wave.Stop();
    if (state == State::PROCESS) state = State::FAIL;
}
void SavePeople::End(State how) {
    state = how;
    _wave.Stop();
    // Another mission may have become the current one in the meantime, and stays it.
    if (Director::currentMission.Get() == this) Director::currentMission = {};
}
