/*
 * Runs the fight for the point in the master's game and mirrors it in the others. In each frame
 * the master finds out who is there, lets SyncData move on, and at intervals sends the whole
 * record; when a side has won, it calls EndGame in all games. Nothing of this happens before
 * ActivateMode or after the end.
 */
#include "CapturePointSync.h"

#include "BattleController.h"
#include "Engine/Rooms/Relay.h"
#include "PlayerManager_2.h"
#include "RoomValues.h"
#include "SceneStuff.h"
#include "TargetableObject.h"

using CapturePointMode::CapturePointSync;

void CapturePointSync::ActivateMode(bool state) {
    // The new state is stored in any case, but only the step from inactive to active goes on, so
    // that a repeated call doesn't wipe the progress.
    if (std::exchange(active, state) == state || !state) return;
    data.Reset();
    _hasEnded = false;
    if (const Ref<PlayerManager_2> me = PlayerManager_2::Mine()) me->GoToStart();
}

void CapturePointSync::OnFrame() {
    if (!active || _hasEnded || !SceneStuff::instance || !Relay::IsMaster()) return;
    CheckPoint();
    _checkTimer -= Time::RealDelta();
    // A victory doesn't wait for the timer, and the final record is sent before the call that ends
    // the game.
    if (_checkTimer > 0 && !data.IsWon()) return;
    _checkTimer = SYNC_TIMER_DEFAULT;
    _view->Call("SynchronizeGame", NetworkView::Target::Others, {Value(data.GetModeData())});
    if (data.IsWon()) _view->Call("EndGame", NetworkView::Target::All);
}

void CapturePointSync::CheckPoint() {
    const Vector3 totem = SceneStuff::instance->Object()->Position();
    const auto isThere = [&](const PlayerManager_2& player) {
        const Vector3 place = player.Object()->Position();
        const float height = place.y - totem.y;
        return height < CAPTURE_HIGH && height >= CAPTURE_LOW &&
            Vector3::Distance(place, totem) <= SceneStuff::instance->captureRadius;
    };
    data.hasBlue = data.hasRed = false;
    for (const Ref<TargetableObject>& one : TargetableObject::All()) {
        const Ref<PlayerManager_2> player = one->Object()->Get<PlayerManager_2>();
        if (!player || player->dead() || RoomValues::GetPlayerBool(player->Owner(), "Defeated") || !isThere(*player))
            continue;
        const int team = RoomValues::GetPlayerInt(player->Owner(), "Team");
        data.hasBlue |= team == 1;
        data.hasRed |= team == 2;
    }
    data.Pass(Time::Delta());
}

void CapturePointSync::SynchronizeGame(const Value::List& newData) {
    if (!data.SetModeData(newData)) Log::Information("What the master says of the point can't be read");
}

void CapturePointSync::EndGame() {
    // However often the call arrives, the match is completed once.
    if (active && !std::exchange(_hasEnded, true)) Start(CompleteMatch());
}
Routine CapturePointSync::CompleteMatch() {
    co_await Seconds(0.5f);
    if (const Ref<BaseMatchController> match = BattleController::GetController()) match->ForceCompleteMatch();
}
