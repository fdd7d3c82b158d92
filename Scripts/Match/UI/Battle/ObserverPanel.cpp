#include "ObserverPanel.h"

#include "BattleRoyaleController.h"
#include "Engine/Data/Localization.h"
#include "Events.h"
#include "Life.h"
#include "MusicContainer.h"
#include "ScoreSwitch.h"

void ObserverPanel::OnCreated() {
    BattleRoyaleController::onObserve.Add({this, &ObserverPanel::ObserveRespawn});
    for (Event<>* const end : {&Events::OnMatchCompleted, &Events::OnMatchAbandoned})
        end->Add({this, &ObserverPanel::Hide});
}
void ObserverPanel::Hide() {
    _timer.Stop();
    _isThere = false;
    OnFrame();
}
// Who reads the table of the players wants to see all of it.
void ObserverPanel::OnFrame() { _panel->SetActive(_isThere && !ScoreSwitch::IsShown()); }

// The fight is over, so its music is. The tune goes on behind the result.
static Routine Celebrate(const Sound* notes) {
    if (MusicContainer::instance) MusicContainer::instance->StopMusic();
    Sounds::Play(notes);
    if (notes) co_await Seconds(notes->Length());
    if (MusicContainer::instance) MusicContainer::instance->PlayTrack("Victory");
}

// Whoever has won alive still holds the mouse to look around with.
void ObserverPanel::ObserveRespawn(int place, int delay) {
    const bool hasWon = BattleRoyaleController::instance->GetMatchResult() == MatchResult::Win;
    _labelResult->SetText(Localization::Text("0942", place));
    _victory->SetActive(hasWon);
    _result->SetActive(Life::Mine().isOver);
    _isThere = true;
    OnFrame();
    if (hasWon) Start(Celebrate(_victorySound));
    _timer = Start(ObserveTimer(delay));
}
Routine ObserverPanel::ObserveTimer(int seconds) {
    for (; seconds > 0; seconds--) {
        _time->SetText(Localization::Text("watch.soon", seconds));
        co_await Seconds(1);
    }
}
void ObserverPanel::ShowResult() {
    if (const Ref<BattleRoyaleController>& match = BattleRoyaleController::instance)
        match->MatchOver(match->GetMatchResult());
}
