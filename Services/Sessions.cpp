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

bool Sessions::MayBeKnown(const std::string& token, const std::string& address) const {
    if (token.empty()) return false;
    try {
        return _look(token, address) != SignIn::Unknown;
    } catch (const std::exception&) {
        return true;  // the accounts can't be asked, and he may go on playing
    }
}

std::string Sessions::Answer(int number, const std::string& address, const std::string& frame) {
    constexpr char registration = 100, registered = 55;
    constexpr size_t lengthOfToken = 4;
    if (frame.size() <= lengthOfToken || frame[1] != registration) return "";
    const std::string token = frame.substr(lengthOfToken + 1, uint8_t(frame[lengthOfToken]));
    if (!MayBeKnown(token, address)) return {0, registered};
    {
        const std::lock_guard guard(_lock);
        _there[number].token = token;
    }
    const Guid session = Guid::Make();
    return std::string{0, registered, 1} + std::string(session.bytes.begin(), session.bytes.end());
}

void Sessions::EndOutdated() {
    static const std::string signedInElsewhere{0, 3, 1}, accountDeleted{0, 3, 2};
    // Only the tokens: `send` holds the connection, which must end on its own thread.
    std::map<int, std::string> there;
    {
        const std::lock_guard guard(_lock);
        for (const auto& [number, player] : _there)
            if (!player.token.empty()) there[number] = player.token;
    }
    std::map<int, SignIn> found;
    for (const auto& [number, token] : there) found[number] = _look(token, "");

    const std::lock_guard guard(_lock);
    for (auto& [number, player] : _there) {
        const SignIn state = found.contains(number) ? found[number] : SignIn::Holds;
        player.hasHeld |= found.contains(number) && state == SignIn::Holds;
        player.looksInVain = state == SignIn::Holds ? 0 : player.looksInVain + 1;
        // Whom we have never known may still have his account. His game finds out when it signs in anew.
        if (player.looksInVain < 2 || (state == SignIn::Unknown && !player.hasHeld)) continue;
        player.send(state == SignIn::Replaced ? signedInElsewhere : accountDeleted);
        player.token.clear();
    }
}
