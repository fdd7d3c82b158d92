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

void AppChatSendingController::Broadcast(const std::string& message) const {
    Object()->Get<NetworkView>()->Call("IncomingMessage", NetworkView::Target::All, {Tidy(message)});
}
void AppChatSendingController::IncomingMessage(const std::string& message) const {
    const Relay::Player& sender = NetworkView::Sender();
    if (const std::string line = Tidy(message); sender && !line.empty()) onMessage(sender, line);
}
