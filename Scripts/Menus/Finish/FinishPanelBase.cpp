/*
 * Shows the result of the last match from the static BattleResults and offers the ways on.
 * FinishMenu fills the figures, the reward and the title, and ProcessMatchResult starts the notes
 * and music for a win or a defeat. The reward can be raised by an advertisement, which is paid out
 * in a static method so that it doesn't depend on the panel. Restarting and leaving share
 * _isLeaving, so the first press that sets it shuts out the others.
 */
#include "FinishPanelBase.h"

#include "AdsBannerDisplayer.h"
#include "AdvertisingViewer.h"
#include "AfterMatchAdsController.h"
#include "AnalyticsManager.h"
#include "ConfigurationValues.h"
#include "Engine/Data/Localization.h"
#include "FinishPanelPlayerList.h"
#include "GameMode.h"
#include "InterfaceSoundController.h"
#include "LevelLoader.h"
#include "MenuType.h"
#include "MusicContainer.h"
#include "PanelAdsReminder.h"
#include "PlayersMap.h"
#include "PostponeController.h"
#include "RelayController.h"

void FinishPanelBase::OnFirstRun() {
    // Without a finished match there is nothing to show, and the panel stays as the scene has it.
    if (BattleResults::LastGameMode != GameMode::None) FinishMenu();
}

static float FactorForAd() { return ConfigurationValues::GetConfigFloat("FinishAdsCoef"); }

void FinishPanelBase::FinishMenu() {
    const ModeRules& mode = ModeRules::Of(BattleResults::LastGameMode);
    // Places beyond the mode's figures get null, which hides them: with five places and three
    // figures, the last two disappear.
    for (size_t i = 0; i < _figures.size(); i++) _figures[i]->Show(i < mode.result.size() ? &mode.result[i] : nullptr);
    _story->Show();
    _advice->SetText(*mode.advice ? Localization::Text(mode.advice) : "");
    _visualRewards->SetValues(BattleResults::Reward, Notes());
    const std::string result = AnalyticsManager::NameOf(BattleResults::MatchResult);
    AnalyticsManager::EventFirstMatches("BattleFinishPanel", {{"EndType", result}});
    FinishPanelPlayerList::Instantiate(BattleResults::MatchResult);
    ProcessMatchResult();
    AfterMatchAdsController::BeginResult(BattleResults::Reward);
    _buttonAds->SetActive(AfterMatchAdsController::MayMultiply());
    // The label names the same configured factor that AdsViewSuccess later pays by.
    _buttonAds->GetBelow<Label>()->SetText(Localization::Text("finish.more", FactorForAd()));
    AdsBannerDisplayer::ShowBanner();
}

// Where nobody can win, it was worth it as soon as it has brought something.
static bool IsSuccess() {
    if (BattleResults::MatchResult == MatchResult::Win) return true;
    const bool canBeWon = !ModeRules::Of(BattleResults::LastGameMode).comesTo;
    // A mode with comesTo can't be won. There a defeat with 50 experience counts as a success,
    // while in a mode that can be won the same defeat stays a failure.
    return !canBeWon && (BattleResults::TotalExp > 0 || BattleResults::IsRecord);
}
// A few, which everybody hears before the tune.
const Sound* FinishPanelBase::Notes() const {
    const MatchResult result = BattleResults::MatchResult;
    // A draw has no notes. ProcessMatchResult makes the same distinction before it starts
    // Celebrate.
    if (result != MatchResult::Win && result != MatchResult::Lose) return nullptr;
    return IsSuccess() ? _winSound : _failSound;
}

void FinishPanelBase::ProcessMatchResult() {
    using enum MatchResult;
    const MatchResult result = BattleResults::MatchResult;
    const std::optional<ModeRules::Figure>& reached = ModeRules::Of(BattleResults::LastGameMode).comesTo;
    const char* const title = result == Win ? "0566" : result == Lose ? "0565" : result == Draw ? "0129" : nullptr;
    // What was reached goes before win and defeat, for instance a text followed by 12. If there is
    // neither, the label keeps the text it has.
    if (reached) _labelResult->SetText(Localization::Text(reached->text) + " " + std::to_string(*reached->value));
    else if (title) _labelResult->SetText(Localization::Text(title));
    _icon->SetPicture(!reached && result == Lose ? "icon flag" : "icon place");  // no cup for a defeat
    if (result == Win || result == Lose) Start(Celebrate());
}
Routine FinishPanelBase::Celebrate() {
    // Both are taken before the wait, so the tune and the actions below fit the notes even if the
    // static results change meanwhile.
    const bool isSuccess = IsSuccess();
    const Sound* const notes = Notes();
    InterfaceSoundController::PlaySound(notes);
    // The music waits until the notes have ended; without notes it begins at once.
    if (notes) co_await Seconds(notes->Length());
    if (MusicContainer::instance) MusicContainer::instance->PlayTrack(isSuccess ? "Victory" : "Defeat");
    isSuccess ? onSuccess() : onFailure();
}

// --- The reward, raised
void FinishPanelBase::OnShowAdsClick() {
    // The reward is copied at the press, because the advertisement may end when BattleResults
    // already belongs to another match. The reference to the panel is only for the display.
    const auto pay = [panel = Ref(this), reward = BattleResults::Reward] { AdsViewSuccess(panel, reward); };
    AdvertisingViewer::PrepareToShow(AdViewCategory::MULTIPLE_BATTLE_REWARD, pay);
}
// The player has watched it, so he is paid, also when the panel is gone by now.
void FinishPanelBase::AdsViewSuccess(const Ref<FinishPanelBase>& panel, const MatchReward& reward) {
    // Keeps the reward from being raised twice. The mark is set before anything is given, so a
    // second call ends here.
    if (!AfterMatchAdsController::MayMultiply()) return;
    AfterMatchAdsController::SetMultiplied();
    const MatchReward extra = reward.ExtraFor(FactorForAd());
    extra.Give();
    PostponeController::SaveNow();  // he may press "Leave" at once, and the game be killed while the next scene loads
    // From here on it is only display; everything that concerns the payment has to stand above.
    if (!panel) return;
    panel->_buttonAds->SetActive(false);
    panel->_visualRewards->AnimateCurrentBlock(extra);
}

// --- Ways on. The buttons can still be pressed while the next scene loads.
void FinishPanelBase::OnRestartClick() {
    const bool wasOnline = ModeRules::Of(BattleResults::LastGameMode).isOnline;
    // If the reminder appears, this press ends with it, and RESTART tells it what the player
    // wanted. _isLeaving isn't set yet, so CallRestart can still go through afterwards.
    if (wasOnline && AfterMatchAdsController::ShowAdsReminder())
        return MenuEvents::OpenMenuEvent(MenuType::AdsReminder, {PanelAdsReminder::CloseAction::RESTART});
    if (wasOnline) return CallRestart();
    // exchange returns the old value: the first press gets false and starts the game, a second
    // gets true and does nothing.
    if (!std::exchange(_isLeaving, true)) RelayController::StartOfflineGame(int(BattleResults::LastGameMode));
}
// With other people again. If he gives up the search, he is back here.
void FinishPanelBase::CallRestart() {
    if (std::exchange(_isLeaving, true)) return;
    AfterMatchAdsController::Show({this, &FinishPanelBase::JoinNext});
}
void FinishPanelBase::JoinNext() {
    // Released before the search starts. If it stayed true, neither restarting nor leaving would
    // answer once he is back.
    _isLeaving = false;
    RelayController::JoinMap(int(BattleResults::LastGameMode), BattleResults::Map == PlayersMap::Name);
}
void FinishPanelBase::OnLeaveClick() {
    // Also stops a press on leaving while a restart is under way, so that two scenes aren't asked
    // for.
    if (std::exchange(_isLeaving, true)) return;
    AnalyticsManager::EventFirstMatches("BattleExit");
    AfterMatchAdsController::Show([] { LevelLoader::LoadLevel("GaragePlayer"); });
}
