#pragma once
#include <map>
#include <set>

#include "Engine/Engine.h"
#include "MessageData.h"

// For a player who has invited others to his machine, while he is elsewhere than in the garage: who waits for him
// there. As long as he fights he reads nothing of it. Once he is out he does, and may go home; then GuestWelcome asks
// them in.
class WaitingGuests : public Component {
    struct Guest {
        std::string id, name;
    };
    std::map<int, Guest> _guests;  // by their addresses: of each he reads one name, however many accounts are there
    std::set<std::string> _told;   // of whom he has read since his last fight

    void OnCreated() override;
    void OnFrame() override;
    void OnArrived(const std::string& id, const GlobalChat::MessageData& data);
    void Tell();

    DESCRIBE(WaitingGuests, (Component), ())
};
