/*
 * Shows a player's result in a battle royale, possibly while others still fight, and lets him look
 * on. OnShow fills the panel and subscribes to the end of the match; Watch switches between the
 * result and the view of the others, together with music, minimap and names. When the match ends,
 * EndObserving brings him back to the result and names the winner. Restarting goes through the
 * same method, so that the view is put back before the next search.
 */
#include "FinishPanelBattleRoyale.h"

#include "AdsBannerDisplayer.h"
#include "AfterMatchAdsController.h"
#include "AgainButton.h"
#include "AnalyticsManager.h"
#include "Battle.h"
#include "BattleResults.h"
#include "BattleRoyaleController.h"
#include "ChangeCameraNames.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Style.h"
#include "Events.h"
#include "Extenders.h"
#include "InterfaceController.h"
#include "Life.h"
#include "ModeController.h"
#include "MusicContainer.h"
#include "PlayerEyes.h"
#include "PlayerManager_2.h"
#include "RelayController.h"

void FinishPanelBattleRoyale::OnShow() {
    const bool isWon = BattleResults::MatchResult == MatchResult::Win;
    const bool isHonored = isWon && BattleResults::Reward.Coins > 0;  // nobody was there to beat otherwise
    if (isWon) _title->SetText(Localization::Text("0566"));
    if (isWon) _advice->SetText(Localization::Text("finish.nothing.won"));
    // Comes after the advice for winners and replaces it: whoever was alone from the start reads
    // this even if he has won.
    if (BattleResults::PlayersOnStart == 1) _advice->SetText(Localization::Text("finish.nothing.alone"));
    if (isHonored) _labelPosition->SetColor(Style::ColorOf("money"));
    for (const Ref<SceneObject>& honor : _honors) honor->SetActive(isHonored);
    _labelPosition->SetText(std::to_string(BattleResults::Place));
    _labelKills->SetText(std::to_string(BattleResults::Kills));
    _labelPlayers->SetText(std::to_string(BattleResults::PlayersOnStart));
    _labelBuilt->SetText(std::to_string(BattleResults::Built));
    _labelMined->SetText(std::to_string(BattleResults::Mined));
    // A winner gets no sound along with the reward, just as PlayTune plays him no notes.
    _visualRewards->SetValues(BattleResults::Reward, isWon ? nullptr : _failSound);
    const std::string result = AnalyticsManager::NameOf(BattleResults::MatchResult);
    AnalyticsManager::EventFirstMatches("BattleFinishPanel", {{"EndType", result}});
    AfterMatchAdsController::BeginResult({});  // nobody doubles it
    AdsBannerDisplayer::ShowBanner();
    Start(PlayTune(isWon));
    // Subscribed before the early return below, so that the end is also heard when there is no
    // controller at this moment.
    Events::OnBattleRoyalEnd.Add({this, &FinishPanelBattleRoyale::EndObserving});
    const Ref<BattleRoyaleController>& match = BattleRoyaleController::instance;
    if (!match) return;
    const bool wasThere = match->startPlayerState == BattleRoyaleController::StartPlayerState::INBATTLE;
    // Somebody must still be alive in a room that still exists, otherwise there is nobody to look
    // at.
    const bool othersFight = Relay::Room() && match->GetNumAlivePlayers() > 0;
    // Takes the place of the usual title while the match is undecided; EndObserving later puts the
    // winner's name there.
    if (othersFight && !isWon) _title->SetText(Localization::Text("finish.out"));
    // Whoever wasn't in the battle himself isn't offered the view, even if others fight on.
    _buttonSpectate->SetActive(othersFight && wasThere);
}

// A few notes that everybody hears, and then the tune. Whoever has won has heard his at that moment.
Routine FinishPanelBattleRoyale::PlayTune(bool isWon) {
    if (!isWon && _failSound) {
        Sounds::Play(_failSound);
        // The running music is silenced so that the notes are heard alone; the tune follows after
        // their length.
        if (MusicContainer::instance) MusicContainer::instance->StopMusic();
        co_await Seconds(_failSound->Length());
    }
    // Asked only after the wait, because he may have begun to look on in the meantime. Then Watch
    // has already chosen the music, and the tune would cover it.
    const bool looksOn = _watching->OwnActive();
    if (MusicContainer::instance && !looksOn) MusicContainer::instance->PlayTrack(isWon ? "Victory" : "Defeat");
}

// --- Looking on

void FinishPanelBattleRoyale::Watch(bool looksOn) {
    // Has to stand before _watching is switched, since it compares the old state with the new.
    // EndObserving calls this with false even when nobody was looking on, and then the tune isn't
    // interrupted.
    if (MusicContainer::instance && looksOn != _watching->OwnActive())
        MusicContainer::instance->PlayTrack(looksOn ? Scenes::Active().Name() : "GaragePlayer");
    _result->SetActive(!looksOn);
    _watching->SetActive(looksOn);
    // Each of these controllers may be missing, so each is checked for itself.
    if (BattleRoyaleController::instance) BattleRoyaleController::instance->isObserve = looksOn;
    if (InterfaceController::instance) InterfaceController::instance->ActivateMinimap(looksOn);
    if (ChangeCameraNames::instance) ChangeCameraNames::instance->ActiveOnGUINames(looksOn);
}
// Whoever died by himself has nobody to look at yet.
void FinishPanelBattleRoyale::Observe() {
    // The room may have closed since the button appeared; then the button goes, and the result
    // stays.
    if (!Relay::Room()) return _buttonSpectate->SetActive(false);
    Watch(true);
    // The eyes still rest on his own body, so the view moves on at once. If they already follow
    // somebody else, that one is kept.
    if (PlayerEyes::followed == Life::Mine().body) NextPlayer();
}
void FinishPanelBattleRoyale::HideObserve() { Watch(false); }
// Whoever has looked on wants to know how it went.
void FinishPanelBattleRoyale::EndObserving() {
    Watch(false);
    _buttonSpectate->SetActive(false);
    // Without a running match or a winner's name the title stays as it was.
    const std::string winner = RunningMatch::Now ? RunningMatch::Now->Winner() : "";
    if (!winner.empty()) _title->SetText(Localization::Text("finish.winner", StringExtender::CleanName(winner)));
}
void FinishPanelBattleRoyale::NextPlayer() { Events::BroadcastString("NextPlayerKillerCam"); }
void FinishPanelBattleRoyale::OnFrame() {
    const Ref<SceneObject>& seen = PlayerEyes::followed;
    // The eyes may follow nothing, or an object that is no player; the label then keeps the last
    // name. Reading this each frame makes the name right however the view was changed.
    const Ref<PlayerManager_2> player = seen ? seen->Get<PlayerManager_2>() : nullptr;
    if (player) _labelWatched->SetText(StringExtender::CleanName(player->Owner()->nickname));
}

// --- Ways on

void FinishPanelBattleRoyale::Close() { _watching->IsActive() ? HideObserve() : OnLeaveClick(); }
// Not by the other key that leads back: in a match it shows the table, and nobody comes back to his friends from home.
void FinishPanelBattleRoyale::Back() {
    // While he looks on, the first Escape leads back to the result, and the next one out of the
    // match.
    if (Input::WentUp(Key::Escape)) Close();
}
void FinishPanelBattleRoyale::OnLeaveClick() {
    AnalyticsManager::EventFirstMatches("BattleExit");
    Battle::Leave();
}

// If the player gives up the search, he is back here.
void FinishPanelBattleRoyale::OnRestartClick() {
    // The host of the last game is back, so the same button now leads home instead of into a
    // search. AgainButton has to sit on this very object.
    if (Object()->Get<AgainButton>()->LeadsHome()) return OnLeaveClick();
    if (std::exchange(_isLeaving, true)) return;
    // The mode is copied at the press, as the advertisement lies between the press and the search.
    const auto joinNext = [this, mode = ModeController::ModeGame()] {
        // Both steps come before the search: the flag so that the button works if he gives up, and
        // the end of looking on so that he finds the result and not the view.
        _isLeaving = false;
        EndObserving();
        RelayController::JoinMap(mode, false);
    };
    AfterMatchAdsController::Show({this, joinNext});
}
