#pragma once
#include "Engine/Engine.h"

// What to say when the others can't be reached any more, as far as this game knows. Whoever runs the rooms himself
// needs no advice about the internet. A guest reads that his host's game has ended, in the garage at once, that his own
// network is gone, or that nobody answers; and what helps where the host's firewall lets in only the accounts.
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
