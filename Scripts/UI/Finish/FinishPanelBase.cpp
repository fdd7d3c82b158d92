/*
 * Works out the reward of a finished match, books it and shows it together with the result.
 * FinishMenu does this in one pass, and the two click handlers then lead out of the panel.
 */
#include "FinishPanelBase.h"

#include "AddToPlayer.h"
#include "Engine/Data/Localization.h"
#include "InterfaceSoundController.h"
#include "LevelLoader.h"
#include "QBRgarageManager.h"
#include "RelayController.h"
#include "RewardCalculator.h"

// Each call books the reward again, so it must run once per match. The amounts are booked before
// the counting animations begin and don't depend on them.
void FinishPanelBase::FinishMenu(MatchResult matchResult, int totalExp) {
    const int coins = RewardCalculator::GetTotalCoins(matchResult, totalExp), experience = RewardCalculator::GetTotalExp(matchResult, totalExp);
    _matchResult = matchResult;
    ModeController::IsInBattle = false;
    _kills->SetText(std::to_string(BattleResults::Kills));
    SaveReward(experience, coins);
    _coins->StartAnimation(0, coins);
    _experience->StartAnimation(0, experience);
    ProcessMatchResult();
}

// The garage shows the coins once more, as they come into the purse.
void FinishPanelBase::SaveReward(int experience, int coins) {
    AddToPlayer::AddScore(experience);
    // The garage is told of the coins only if there are some and AddCoins has accepted them;
    // otherwise it would show coins that never came.
    if (coins > 0 && AddToPlayer::AddCoins(coins)) QBRgarageManager::CoinsToVisualAdd = coins;
}

// A result other than these three, such as Leave, keeps the title that the label already has. The
// fail sound belongs to everything but a win, so a draw gets it too.
void FinishPanelBase::ProcessMatchResult() {
    const char* const title = _matchResult == MatchResult::Win    ? "0566"
                              : _matchResult == MatchResult::Lose ? "0565"
                              : _matchResult == MatchResult::Draw ? "0129"
                                                                  : nullptr;
    if (title) _labelResult->SetText(Localization::Text(title));
    InterfaceSoundController::PlaySound(_matchResult == MatchResult::Win ? _winSound : _failSound);
}

void FinishPanelBase::OnRestartClick() { RelayController::StartOfflineGame(int(BattleResults::LastGameMode)); }
void FinishPanelBase::OnLeaveClick() {
    // The mode is cleared before the garage loads, so that the finished match's mode isn't carried
    // into it.
    ModeController::SetModeGame(int(GameMode::None));
    LevelLoader::LoadLevel("GaragePlayer");
}
