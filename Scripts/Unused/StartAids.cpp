/*
 * Bodies of the steps that sign in, load the player's map, compare the game data with an expected
 * hash and report to a partner. Each ends by setting its State or through End, some only when a
 * later answer comes.
 */
#include "StartAids.h"

#include "Engine/Content/Resources.h"
#include "Engine/Routines/LastingWork.h"
#include "HashHelper.h"
#include "SocialServicesConnection.h"
#include "UserMaps.h"

FacebookLoginStep::FacebookLoginStep(int stepNum) : GameStep(stepNum) {
    // The handlers stay registered from construction on, so an answer that comes while this step
    // isn't in progress must change nothing.
    const auto whenAsked = [this](void (FacebookLoginStep::*end)()) {
        return Handler<>(this, [this, end] {
            if (State == StartStepState::IN_PROGRESS) (this->*end)();
        });
    };
    SocialServicesConnection::onConnectSuccess.Add(whenAsked(&FacebookLoginStep::LoginSuccess));
    SocialServicesConnection::onConnectFailed.Add(whenAsked(&FacebookLoginStep::LoginFail));
}
void FacebookLoginStep::ProcessStep() {
    GameStep::ProcessStep();
    SocialServicesConnection::instance().Connect();
}

static Routine LoadMap(Ref<MapLoadStep> step) {
    co_await UserMaps::GetUserMaps();
    // The step may be gone by the time the maps have come, hence the check after the wait.
    if (step) step->State = GameStep::StartStepState::SUCCESS;
}
void MapLoadStep::ProcessStep() {
    GameStep::ProcessStep();
    LastingWork::Start(LoadMap(Ref(this)));
}

void GameDataHashCheckStep::ProcessStep() {
    const bool isSame = HashHelper::VerifyMd5Hash(Resources::ReadFile(Resources::Find("GameData", ".json")), _expected);
    End(isSame);
    Show(_loading, isSame);
    Show(_updateApp, !isSame);
}
void GameDataHashCheckStep::ResetState() {
    GameStep::ResetState();
    Show(_loading, true);
    Show(_updateApp, false);
}

void PartnerAdsRewardStep::ProcessStep() {
    const bool isTaken = _report(_deed);
    Log::Information(ToString() + ": " + (isTaken ? "the partner knows of it" : "the partner didn't take it"));
    // Ends well whatever the partner answered; a refusal is only logged.
    End(true);
}
