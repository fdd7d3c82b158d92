#pragma once
#include "Engine/Engine.h"

// What to say when the others can't be reached any more: only what this game can know. Whoever runs the rooms himself
// needs no advice about the internet. A guest depends on his host's game as well: it may have said that it ends, or his
// own machine has no network, or else nobody answers. When that game ends while he stands in the garage, he reads so
// there. These sentences name the host, so his name is asked for until it is known. Where only the accounts have ever
// answered, the host's firewall lets in nothing else, and the guest reads what helps.
class LostWay : public Component {
public:
    static std::string Why(const std::string& elsewhere);  // the key of what others read

private:
    void OnCreated() override {
        Start(TellOfHost());
        Start(TellOfFirewall());
        Start(LearnHostsName());
        Start(WatchNetwork());
    }
    static Routine TellOfHost();
    static Routine TellOfFirewall();
    static Routine LearnHostsName();
    static Routine WatchNetwork();
    static bool IsNetworkThere();

    static inline double _wasGone = -1000;  // a guest's own network, last; by real time

    DESCRIBE(LostWay, (Component), ())
    BEGINS_ANEW(_wasGone)
};
