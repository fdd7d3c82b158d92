#include "Battle.h"

#include "AfterMatchAdsController.h"
#include "Engine/Events/AlwaysHears.h"
#include "Engine/Routines/LastingWork.h"
#include "Events.h"
#include "GameMode.h"
#include "GarageActions.h"
#include "LevelLoader.h"
#include "LoadingMenuController.h"
#include "Maps.h"
#include "Messages.h"
#include "ModeController.h"
#include "PauseController.h"
#include "PlayerTeam.h"
#include "RatingController.h"
#include "RelayController.h"
#include "RunningMatch.h"
#include "SessionController.h"

static constexpr const char* garage = "GaragePlayer";

// The map's picture and the tip stay long enough to be read.
static Routine HoldBack(std::shared_ptr<SceneLoad> load) {
    constexpr float readable = 1.5f;  // seconds
    const double until = Time::Real() + readable;
    load->HoldActivation(true);
    while (load->Progress() < 0.9f || Time::Real() < until) co_await NextFrame();
    load->HoldActivation(false);
}

void Battle::Enter(GameMode mode, const std::string& map) {
    Begin(mode, map);
    LoadingMenuController::Instance()->SetLoadingBetweenScenes(true, true, true);
    LevelLoader::LoadLevel(Maps::SceneOf(map));
    _coming = LevelLoader::CurrentLevelLoad;
    LastingWork::Start(HoldBack(_coming));
}
bool Battle::IsComing() { return _coming && !_coming->IsDone(); }
bool Battle::IsStillOn() { return ModeController::IsInBattle && !IsOut(); }
bool Battle::IsOut() { return RunningMatch::Now && RunningMatch::Now->HasResult() && !IsComing(); }

void Battle::Begin(GameMode mode, const std::string& map) {
    ModeController::Play(int(mode));
    PlayerTeam::Mine = 1;  // until he comes into a room
    if (!map.empty()) ModeController::_map = map;
}
void Battle::End() {
    if (PauseController::Instance) PauseController::Instance->UnPause();
    ModeController::Play(int(GameMode::None));
}

static void GoHome() {
    LoadingMenuController::Instance()->SetLoadingInOneScene(true);
    LevelLoader::LoadLevel(garage);
}
// A second call on the way there does nothing.
void Battle::Leave(const std::string& why) {
    if (!ModeController::IsInBattle) return;
    Events::BattleLeft();  // the match still knows by which rules it ends
    if (ModeController::isOnline) {
        RatingController::Instance().FinishRatingBattle(MatchResult::Lose);
        RelayController::DisconnectFromRelay(why.empty() ? "the player has left the battle" : why);
    }
    End();
    if (why.empty()) return AfterMatchAdsController::Show(&GoHome);
    GarageActions::Add([why] { Messages::Show(why, 6); });
    GoHome();
}

// What has waited for the garage finds him in no battle any more,
// unless he goes on into the next one and has begun it already.
static void ComeHome(std::string scene, Loading) {
    if (scene != garage) return;
    if (!Battle::IsComing()) Battle::End();
    GarageActions::Run();
}
static const AlwaysHears comesHome(&Scenes::onLoaded, &ComeHome);

// Whoever is sent away comes into no garage any more, and keeps what he has earned.
static void EndWithSession() {
    if (ModeController::IsInBattle) Events::BattleLeft();
    Battle::End();
}
static const AlwaysHears endsWithSession(&SessionController::onSentAway, &EndWithSession);
