/*
 * Shows a countdown after BaseMatchController::onRespawn and broadcasts "Replay" when it has run
 * out. If the match is completed first, the routine is stopped and nothing is broadcast.
 */
#include "RespawnPanel.h"

#include "BaseMatchController.h"
#include "Engine/Text/Text.h"
#include "Events.h"

void RespawnPanel::OnCreated() {
    BaseMatchController::onRespawn.Add({this, &RespawnPanel::StartRespawn});
    Events::OnMatchCompleted.Add({this, &RespawnPanel::CancelRespawn});
}

void RespawnPanel::StartRespawn(int delay) {
    // Two countdowns at once would both write the timer and each send "Replay".
    _respawnRoutine.Stop();
    _respawnRoutine = Start(CountDown(delay));
}
void RespawnPanel::CancelRespawn() {
    _respawnRoutine.Stop();
    _panel->SetActive(false);
}

Routine RespawnPanel::CountDown(int seconds) {
    for (; seconds > 0; seconds--) {
        _panel->SetActive(true);
        const auto twoDigits = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
        // 75 seconds show as 01:15. With a delay of 0 the loop is skipped and "Replay" goes out at
        // once.
        _timer->SetText(twoDigits(seconds / 60) + ":" + twoDigits(seconds % 60));
        co_await Seconds(1);
    }
    _panel->SetActive(false);
    Events::BroadcastString("Replay");
}
