#pragma once
#include <functional>
#include <map>
#include <mutex>
#include <string>

// The players who are there right now. A message can be sent to
// all of them; who signs in anew elsewhere is sent away here.
class Sessions {
public:
    // What has become of a sign-in. Unknown are those of deleted accounts, and
    // those that are newer than the accounts: an older copy took their place.
    enum class SignIn { Holds, Replaced, Unknown };
    // Asks the accounts, for whoever comes from that address. It fails while they can't be asked.
    using Look = std::function<SignIn(const std::string& token, const std::string& address)>;
    using Send = std::function<void(const std::string& frame)>;

    explicit Sessions(Look look) : _look(std::move(look)) {}
    int Enter(Send send);
    void Leave(int number);
    void SendToAll(const std::string& frame);
    // What the server answers to a message of this player's game; empty when nothing.
    std::string Answer(int number, const std::string& address, const std::string& frame);
    // To be called each second: tells those whose sign-in no longer holds,
    // and why. A game that has signed in anew itself has a second to say so.
    void EndOutdated();

private:
    struct Player {
        Send send;
        std::string token;  // empty before he has said who he is, and after he was sent away
        bool hasHeld = false;
        int looksInVain = 0;
    };
    bool MayBeKnown(const std::string& token, const std::string& address) const;

    const Look _look;
    std::mutex _lock;
    std::map<int, Player> _there;
    int _last = 0;
};
