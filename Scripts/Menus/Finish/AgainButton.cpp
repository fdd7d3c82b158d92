/*
 * Watches for the return of a guest's host and changes the button accordingly. LookForHost starts
 * with the object and moves it through its states: usable, disabled while waiting, then leading
 * home. OnFrame reads the same two flags to choose between the button and the sign for those who
 * are led.
 */
#include "AgainButton.h"

#include "AccountController.h"
#include "ChatController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "Engine/Rooms/RoomLine.h"
#include "GroupController.h"
#include "Messages.h"

using GlobalChat::ChatController;

void AgainButton::OnFrame() {
    // While he waits and afterwards the button is shown even to someone who is led, for it carries
    // the news.
    const bool isLed = GroupController::IsLed() && !_waits && !_isHostBack;
    _led->SetActive(isLed);
    _button->Object()->SetActive(!isLed);
}
void AgainButton::Show(const char* text) {
    _button->SetState(_waits ? ButtonState::Disabled : ButtonState::Normal);
    _button->Object()->GetBelow<Label>()->SetText(Localization::Text(text));
}

static bool IsReached() { return ChatController::instance && ChatController::instance->IsReady(); }
static bool IsThere(const std::string& host) {
    return IsReached() && ChatController::instance->StatusOf(host) != ChatClient::Presence::Offline;
}
Routine AgainButton::LookForHost() {
    // Without a host's id the routine stays here and the button keeps its usual meaning.
    co_await Until([] { return AccountController::HostId && RoomLine::HasHostEnded(); });
    _waits = true;
    Show("finish.waits");
    constexpr int moment = 4;  // seconds; a chat that is just ending may answer once more
    const std::string host = std::to_string(AccountController::HostId);
    // Four sightings in a row are needed, a second apart; one miss starts the count again: 1, 2,
    // 0, 1, 2, 3, 4.
    for (int heard = 0; heard < moment; heard = IsThere(host) ? heard + 1 : 0) {
        // Asked anew in each round, since the chat may become ready only during the wait.
        if (IsReached()) ChatController::instance->WatchFriends({host});
        co_await RealSeconds(1);
    }
    _waits = false;
    _isHostBack = true;
    Show("finish.toHost");
    // Whoever has a leader hears it of him.
    if (!GroupController::HasLeader()) Messages::Show(Localization::Text("finish.hostBack"), 6);
}
