/*
 * Queues what the player writes, sends it to the room line by line, and passes lines that arrive
 * on to onMessage.
 */
#include "AppChatSendingController.h"

#include "Engine/Rooms/NetworkView.h"

void AppChatSendingController::Broadcast(const std::string& message) {
    const std::string line = ChatText::Tidy(message);
    if (line.empty()) return;
    _waiting.push_back(line);
    if (!_sending.IsRunning()) _sending = Start(Send());
}
Routine AppChatSendingController::Send() {
    while (!_waiting.empty()) {
        Object()->Get<NetworkView>()->Call("IncomingMessage", NetworkView::Target::All, {_waiting.front()});
        _waiting.pop_front();
        // The pause follows the last line too, so one added right after it still waits its turn.
        co_await Seconds(WritingPace::Pause);
    }
}

void AppChatSendingController::IncomingMessage(const std::string& message) {
    const Relay::Player sender = NetworkView::Sender();
    const std::string line = ChatText::Tidy(message);
    if (sender && !line.empty() && _paces[sender->UserId()].MayWrite(Time::Now())) onMessage(sender, line);
}
