#pragma once
#include <map>
#include <set>

#include "Engine/Engine.h"
#include "MessageData.h"

// For a player who has invited others to his machine, while he is elsewhere than in the garage: who waits for him
// there. As long as he fights he reads nothing of it. Once he is out he does, as whoever builds or practices does at
// once, and may go home; then GuestWelcome asks them in.
class WaitingGuests : public Component {
    struct Guest {
        std::string id, name;
        int home;
    };
    static constexpr int most = 3;  // of one address, however many accounts are there, and in one line
    std::vector<Guest> _guests;
    std::set<std::string> _told;  // of whom he has read since his last fight

    void OnCreated() override;
    void OnFrame() override;
    void OnArrived(const std::string& id, const GlobalChat::MessageData& data);
    void Tell();

    DESCRIBE(WaitingGuests, (Component), ())
};
