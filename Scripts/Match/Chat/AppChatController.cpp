/*
 * Opens and closes the line in which the player writes, and hands on what he sends. Select checks
 * whether he may write, and Open shows the entry a frame later; OnFrame watches for what opens or
 * closes it. There is no flag of its own for being open: the entry's active state is the only
 * record.
 */
#include "AppChatController.h"

#include "AppChatSendingController.h"
#include "BadWordsHandler.h"
#include "CommandKeys.h"
#include "Engine/Input/Input.h"
#include "Events.h"
#include "MenuController.h"
#include "RunningMatch.h"

void AppChatController::OnCreated() {
    _instance = this;
    const auto close = [this] {
        if (IsOpen()) Close();
    };
    // When the match has gathered, a message that he has begun is left to him.
    const auto closeEmpty = [this] {
        if (IsOpen() && _messageInput->Value().empty()) Close();
    };
    Events::onMyPlayerDisconnected.Add({this, close});
    RunningMatch::onGathered.Add({this, closeEmpty});
}
void AppChatController::OnFirstRun() {
    if (_openButton) _openButton->SetActive(bool(AppChatSendingController::Instance));
    if (AppChatSendingController::Instance && AppChatBanHandler::CheckBan()) AppChatBanHandler::ShowBan();
}
void AppChatController::Select() {
    if (!AppChatSendingController::Instance || IsOpen()) return;
    if (AppChatBanHandler::CheckBan()) return AppChatBanHandler::ShowBan();
    Start(Open());
}
// The letter of the key that opens it is typed in the same frame.
Routine AppChatController::Open() {
    co_await NextFrame();
    Show(true);
}
void AppChatController::Show(bool writes) const {
    _entry->SetActive(writes);
    if (_hands) _hands->SetActive(!writes);
    _messageInput->SetFocus(writes);
}
void AppChatController::Close() const {
    _messageInput->SetValue("");
    Show(false);
}

void AppChatController::OnFrame() {
    if (!IsOpen()) {
        if (CommandKeys::WentDown("Chat") && !MenuController::IsAnyOpened()) Select();
        return;
    }
    const bool isClicking = Input::IsHeld(Key::Mouse0);  // it would be a shot
    // Escape closes it in any case and is taken, so that the same press doesn't also count as
    // going back elsewhere. Otherwise it stays while it has the focus or the mouse button is held,
    // unless a menu is open.
    if (Input::WentDown(Key::Escape)) Input::Take(Key::Escape);
    else if (!MenuController::IsAnyOpened() && (_messageInput->HasFocus() || isClicking)) return;
    Close();
}

void AppChatController::OnSendButtonClick() {
    // Read first, since closing empties the input.
    const std::string message = _messageInput->Value();
    Close();
    // A message with bad words isn't sent, and counts toward the ban. An empty one just closes the
    // entry.
    if (BadWordsHandler::CheckForBadWords(message)) _banHandler.AddAttention();
    else if (!message.empty()) AppChatSendingController::Instance->Broadcast(message);
}
