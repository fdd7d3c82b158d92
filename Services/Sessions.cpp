#include "Sessions.h"

#include "Engine/Text/Guid.h"

int Sessions::Enter(Send send) {
    const std::lock_guard guard(_lock);
    _there[++_last].send = std::move(send);
    return _last;
}
void Sessions::Leave(int number) {
    const std::lock_guard guard(_lock);
    _there.erase(number);
}
void Sessions::SendToAll(const std::string& frame) {
    const std::lock_guard guard(_lock);
    for (const auto& [number, player] : _there) player.send(frame);
}

std::string Sessions::Answer(int number, const std::string& frame) {
    constexpr char registration = 100, registered = 55;
    constexpr size_t lengthOfToken = 4;
    if (frame.size() <= lengthOfToken || frame[1] != registration) return "";
    {
        const std::lock_guard guard(_lock);
        _there[number].token = frame.substr(lengthOfToken + 1, uint8_t(frame[lengthOfToken]));
    }
    const Guid session = Guid::Make();
    return std::string{0, registered, 1} + std::string(session.bytes.begin(), session.bytes.end());
}

void Sessions::EndOutdated(const std::function<bool(const std::string& token)>& holds) {
    static const std::string signedInElsewhere{0, 3, 1};
    std::map<int, std::string> there;  // only their tokens: `send` holds the connection, which must end on its own thread
    {
        const std::lock_guard guard(_lock);
        for (const auto& [number, player] : _there) there[number] = player.token;
    }
    std::erase_if(there, [&](const auto& entry) { return entry.second.empty() || holds(entry.second); });

    const std::lock_guard guard(_lock);
    for (auto& [number, player] : _there) {
        player.looksInVain = there.contains(number) ? player.looksInVain + 1 : 0;
        if (player.looksInVain < 2) continue;
        player.send(signedInElsewhere);
        player.token.clear();
    }
}
