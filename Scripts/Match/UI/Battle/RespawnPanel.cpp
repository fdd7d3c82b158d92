/*
 * Runs the wait between death and return. StartRespawn fixes the moment at which it ends, a
 * routine shows what is left until then, and Respawn closes the panel and broadcasts the replay.
 * An advertisement interrupts the routine but not the clock, and afterwards either brings the
 * player back or lets the count go on.
 */
#include "RespawnPanel.h"

#include <cmath>

#include "AdvertisingViewer.h"
#include "AppChatController.h"
#include "BattleController.h"
#include "ClockText.h"
#include "Engine/Interface/InterfaceRoot.h"
#include "Events.h"
#include "FollowKiller.h"
#include "Life.h"
#include "ScoreSwitch.h"

void RespawnPanel::OnCreated() {
    BaseMatchController::onRespawn.Add({this, &RespawnPanel::StartRespawn});
    Events::OnMatchCompleted.Add({this, &RespawnPanel::CancelRespawn});
    Events::onReplay.Add({this, &RespawnPanel::CancelRespawn});
}

void RespawnPanel::StartRespawn(int delay) {
    constexpr int advertisement = 15;  // seconds that one takes, at least
    const Ref<BaseMatchController> match = BattleController::GetController();
    // Strictly longer: a wait of 15 seconds offers no advertisement, one of 16 does.
    quickRespawnBlock->SetActive(match && !match->AdvertisementViewed && delay > advertisement);
    _end = Time::Now() + delay;
    GoOn();
}
void RespawnPanel::GoOn() {
    // The earlier count is stopped first, or two would run and each would bring the player back.
    _respawnRoutine.Stop();
    _respawnRoutine = Start(CountDown());
}
void RespawnPanel::CancelRespawn() {
    _respawnRoutine.Stop();
    _panel->SetActive(false);
}
void RespawnPanel::Respawn() {
    CancelRespawn();
    Events::BroadcastString("Replay");
}

Routine RespawnPanel::CountDown() {
    // The 0.01 absorbs rounding: a wait of 5 starts at ceil(4.99) = 5, where a tiny excess would
    // otherwise show 6.
    for (int left; (left = ToWhole(std::ceil(_end - Time::Now() - 0.01))) > 0; co_await NextFrame()) {
        _panel->SetActive(!ScoreSwitch::IsShown());  // whoever reads the table wants to see all of it
        _timer->SetText(ClockText(left));
    }
    Respawn();
}

// The match may be over by the time that it ends.
void RespawnPanel::ShowAdForQuickRespawn() {
    const Ref<BaseMatchController> match = BattleController::GetController();
    // Asked again when the advertisement ends, and of the match in which it was begun, not of
    // whichever runs by then.
    const auto waits = [match] { return match && match->IsActive && !match->AdvertisementViewed; };
    const auto comeBack = [this, match, waits] {
        if (!waits()) return;
        match->AdvertisementViewed = true;
        Respawn();
    };
    const auto goOn = [this, waits] {
        if (waits()) GoOn();
    };
    // Stops the count but leaves _end: of a wait of 30 seconds, 20 spent here without success
    // leave 10. If none are left, GoOn brings him back at once.
    CancelRespawn();
    AdvertisingViewer::PrepareToShow(AdViewCategory::FAST_RESPAWN, {this, comeBack}, {this, goOn});
}

void RespawnPanel::OnFrame() {
    const bool hasEnded = RunningMatch::Now && !RunningMatch::Now->IsRunning();
    const bool writes = AppChatController::IsOpen();
    const bool hasRoom = !writes || !InterfaceRoot::Above(*Object()).IsNarrow();  // or it would cover what is written
    _nextPlayer->SetActive(Life::Mine().isOver && !hasEnded && hasRoom && FollowKiller::HasNextPlayer());
    _whoDidIt->SetActive(!writes);  // he writes where it stands
}
void RespawnPanel::OnNextPlayerClick() { Events::BroadcastString("NextPlayerKillerCam"); }
