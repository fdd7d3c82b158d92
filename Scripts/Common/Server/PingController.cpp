/*
 * Alternates between two routines: CheckConnection looks again and again until success stays away
 * too long, then stops the session and starts TryConnect, which looks until it succeeds and hands
 * back to CheckConnection. The static _isSessionStopped outlives a single controller, so a later
 * one can start the session again.
 */
#include "PingController.h"

#include "AccountController.h"
#include "Engine/Rooms/RoomLine.h"
#include "HostLookup.h"
#include "LostWay.h"
#include "ObjectTrees.h"
#include "ServerConfigHelper.h"
#include "SessionController.h"
#include "TestParams.h"

static constexpr float timeout = 5, betweenLooks = 3;

static void Look(HostLookup& lookup) {
    // Only a guest needs an answer from the services too; with an empty address a way to the host
    // name is enough.
    lookup.services = AccountController::HostId ? ServerConfigHelper::CONFIG_ROOT() : "";
    lookup.Begin();
}

Routine PingController::CheckConnection() {
    HostLookup lookup;
    // Counts the time without success. Each success sets it back to 0 after 3 seconds; once a look
    // has failed, the loop ends when more than 5 seconds have added up.
    for (float elapsed = 0; elapsed <= timeout; elapsed += Time::Delta()) {
        if (elapsed == 0) Look(lookup);
        if (lookup.Succeeded()) {
            // The exchange starts the service once after a stop, not at each successful look.
            if (std::exchange(_isSessionStopped, false)) SessionController::StartService();
            co_await Seconds(betweenLooks);
            elapsed = 0;
            Look(lookup);
        }
        co_await EndOfFrame();
    }
    if (TestParams::IsDevelopment) Log::Error("Disconnect");
    Log::Error("<color=red>Stop connect</color>");
    SessionController::StopService();
    _isSessionStopped = true;
    DisconnectEvent();
    const bool isTold = RoomLine::HasHostEnded();
    // When the host's game has ended no window opens here, but the tries begin all the same.
    if (isTold || ShowWindow()) Start(TryConnect());
}

Routine PingController::TryConnect() {
    HostLookup lookup;
    while (!lookup.Succeeded()) {
        Look(lookup);
        for (float elapsed = 0; elapsed <= timeout && !lookup.Succeeded(); elapsed += Time::Delta())
            co_await EndOfFrame();
        if (!lookup.Succeeded()) co_await Seconds(betweenLooks);
    }
    // AnimDots writes into labels of the window, so it is stopped before the window goes.
    _dots.Stop();
    if (_windowMessage) _windowMessage->Destroy();
    Start(CheckConnection());
}

bool PingController::ShowWindow() {
    const Template window("UI/NoInternetMenu");
    Ref<SceneObject> parent = Scenes::Find("PanelMain");
    if (!parent) parent = Scenes::Find("UI Root");
    if (!window || !parent) return false;
    _windowMessage = Copy(window, parent);
    const Ref<SceneObject> dots = ObjectTrees::FindTransform(_windowMessage, "Label_dot");
    if (!dots || !dots->Get<Label>()) return false;
    _dots = Start(AnimDots(dots->Get<Label>()));
    return true;
}

Routine PingController::AnimDots(Ref<Label> label) {
    constexpr size_t most = 3;
    const Ref<SceneObject> why = ObjectTrees::FindTransform(_windowMessage, "Label_why");
    // Runs through "", ".", ".." and "...", one a second, so the reason below is asked for every
    // fourth second.
    for (std::string dots; label; dots = dots.size() < most ? dots + "." : "") {
        label->SetText(dots);
        // Asked again, since the player's own network may be back before the other one's.
        if (why && dots.empty()) why->Get<Label>()->SetText(LostWay::Why("notice.offline.text"));
        co_await Seconds(1);
    }
}
