#include "AppChatSendingController.h"

#include "Engine/Rooms/NetworkView.h"
#include "Engine/Text/Text.h"

static std::string Tidy(const std::string& message) {
    constexpr size_t longest = 150;
    std::string line = message;
    std::ranges::replace_if(
        line, [](char one) { return uint8_t(one) < ' '; }, ' ');
    return Text::Cut(Text::Trim(line), 0, longest);
}

void AppChatSendingController::Broadcast(const std::string& message) {
    const std::string line = Tidy(message);
    if (line.empty()) return;
    _waiting.push_back(line);
    if (!_sending.IsRunning()) _sending = Start(Send());
}
Routine AppChatSendingController::Send() {
    while (!_waiting.empty()) {
        Object()->Get<NetworkView>()->Call("IncomingMessage", NetworkView::Target::All, {_waiting.front()});
        _waiting.pop_front();
        co_await Seconds(Pause);
    }
}

void AppChatSendingController::IncomingMessage(const std::string& message) {
    const Relay::Player sender = NetworkView::Sender();
    const std::string line = Tidy(message);
    if (sender && !line.empty() && !IsFlooding(sender)) onMessage(sender, line);
}
// Over a bad line, messages that were sent in time may arrive together.
bool AppChatSendingController::IsFlooding(const Relay::Player& sender) {
    constexpr float together = 3;
    double& from = _mayWriteFrom[sender->UserId()];
    if (from > Time::Now() + (together - 1) * Pause) return true;
    from = std::max(from, Time::Now()) + Pause;
    return false;
}
