/*
 * Runs the story from its opening scene through the rescues and the boss to a single outcome. Tell
 * prepares everything, plays the opening, starts the clock and the first rescue; after that the
 * triggers move the story on, and they work only while the clock runs. EndGame and Lose both go
 * through Decide, which settles the result once, stops the rescues and tells the listeners.
 * Progress is kept in static fields that other classes read, so they are reset whenever a
 * controller is created.
 */
#include "HamsterInvasionController.h"

#include "BattleController.h"
#include "Boss.h"
#include "CinematicEyes.h"
#include "Drone.h"
#include "HamsterController.h"
#include "Life.h"
#include "MusicContainer.h"
#include "ParaHamster.h"
#include "PlayerManager_2.h"
#include "UserData.h"
#include "UserPower.h"

void HamsterInvasionController::OnCreated() {
    instance = this;
    currentMission = {};
    // Leave stands for undecided: IsDecided compares with it, so a result left from an earlier
    // round would block Decide.
    currentResult = MatchResult::Leave;
    allSaved = allKidnapped = allCards = allKills = allHostagesOnStart = 0;
    timeOfMatch = 0;
}

// --- From the first rescue to the boss

void HamsterInvasionController::Prepare() {
    const int reference = UserPower::GetPowerAbstract(2, "Weapon_1");
    // The player's power against a reference: 300 to 200 gives 1.5. A reference of 0 counts as 1,
    // which avoids dividing by it.
    const float power = reference > 0 ? float(UserPower::GetCurrentPower()) / float(reference) : 1;
    // Set before the rescues and the boss are prepared, so that they can already read it.
    data = HamsterAttackData::Of(HamsterAttackData::DifficultyAt(UserData::Level), power);
    for (const Ref<SavePeople>& mission : saveMissions) {
        mission->PrepareMission();
        // Counted only after PrepareMission, once the rescue has been set up.
        allHostagesOnStart += int(mission->Hostages().size());
    }
    bossFight->Setup();
}

Routine HamsterInvasionController::Tell() {
    Prepare();
    if (const Ref<CinematicEyes> eyes = CinematicEyes::Instance(); eyes && cutsceneStart) eyes->StayClosed();
    co_await NextFrame();  // the player is there
    if (cutsceneStart) co_await cutsceneStart->Start(cutsceneStart->Play());
    // Has to come before the trigger, which returns at once while the clock stands still.
    _clockRuns = true;
    TriggerStartMission(0);
}

// Each place is for once, also for those who come back to it.
void HamsterInvasionController::TriggerStartMission(int ind) {
    if (!_clockRuns || bossFight->HasBegun()) return;
    if (ind < 0 || ind >= int(saveMissions.size()) || saveMissions[size_t(ind)]->HasBegun()) return;
    // The former rescue is left before the next one starts, so that two don't run side by side.
    LeaveMission();
    saveMissions[size_t(ind)]->StartMission();
}
void HamsterInvasionController::TriggerStartBossFight() {
    if (!_clockRuns || bossFight->HasBegun()) return;
    LeaveMission();
    bossFight->StartFight();
}
void HamsterInvasionController::LeaveMission() {
    if (currentMission) currentMission->LeaveMission();
}

Ref<SceneObject> HamsterInvasionController::Goal() const {
    constexpr float there = 35;  // meters: he sees what happens
    const Ref<SceneObject>& player = Life::Mine().body;
    if (!_clockRuns || bossFight->HasBegun() || !player) return {};
    if (currentMission) {
        // During a rescue the goal is its place, but only from 35 m away or more; nearer than that
        // there is none.
        const bool isThere = Vector3::Distance(currentMission->Object()->Position(), player->Position()) < there;
        return isThere ? nullptr : currentMission->Object();
    }
    // Between rescues it is the first way in the list that is still active, so the order of waysOn
    // matters.
    const auto next = std::ranges::find_if(waysOn, [](const Ref<SceneObject>& way) { return way && way->IsActive(); });
    return next == waysOn.end() ? nullptr : *next;
}

void HamsterInvasionController::OnFrame() {
    constexpr float ofRescue = 0.6f, ofShip = 0.7f;  // a wound makes it more
    if (!_clockRuns) return;
    timeOfMatch += Time::Delta();
    if (currentMission || HasFightBegun()) MusicContainer::FeelDanger(currentMission ? ofRescue : ofShip);
}
std::string HamsterInvasionController::GetTimeOfRound() {
    const int seconds = int(timeOfMatch);
    char text[16];
    // 125.8 seconds become "02:05".
    std::snprintf(text, sizeof(text), "%02d:%02d", seconds / 60, seconds % 60);
    return text;
}

// --- The end

std::vector<bool> HamsterInvasionController::WonMissions() {
    if (!instance) return {};
    std::vector<bool> won;
    for (const Ref<SavePeople>& mission : instance->saveMissions)
        won.push_back(mission->state == SavePeople::State::WIN);
    return won;
}

// The first outcome stands: the player and the boss may fall in the same moment.
bool HamsterInvasionController::Decide(MatchResult result) {
    if (IsDecided()) return false;
    // The result is set before the rescues stop and the listeners are called, so whoever asks in
    // the meantime finds it decided.
    currentResult = result;
    _clockRuns = false;
    for (const Ref<SavePeople>& mission : saveMissions) mission->Stop();
    currentMission = {};
    onDecided();
    return true;
}

void HamsterInvasionController::DeactivateGame() {
    bossFight->Stop();
    // Goes over a copy, as the list of those in the scene may change while they are destroyed.
    for (const Ref<Drone>& drone : std::vector(Drone::AllInScene()))
        if (drone) drone->Object()->Destroy();
    for (const Ref<ParaHamster>& one : std::vector(ParaHamster::AllInScene()))
        if (one) one->Object()->Destroy();
    for (const Ref<HamsterController>& bomb : Scenes::FindAll<HamsterController>()) bomb->Object()->Destroy();
}

// Drones and bombs stay for now; the match controller calls DeactivateGame when it handles the
// death.
void HamsterInvasionController::Lose() { Decide(MatchResult::Lose); }
void HamsterInvasionController::EndGame() {
    // If the player's death was decided first, nothing more happens here: no clearing away and no
    // closing scene.
    if (!Decide(MatchResult::Win)) return;
    DeactivateGame();
    Start(Close());
}
// The evening after: the tune of the garage, and nobody holds a weapon any more.
Routine HamsterInvasionController::Close() {
    co_await Seconds(2);
    if (MusicContainer::instance) MusicContainer::instance->PlayTrack("GaragePlayer");
    if (const Ref<PlayerManager_2> player = PlayerManager_2::Mine()) player->Finish();
    if (cutsceneEnd) co_await cutsceneEnd->Start(cutsceneEnd->Play());
    // Comes last, since the closing scene has to be over before the match is completed.
    if (const Ref<BaseMatchController> match = BattleController::GetController()) match->ForceCompleteMatch();
}
