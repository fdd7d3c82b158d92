#pragma once
#include "Conversation.h"

namespace GlobalChat {
    // What the player and each of his friends have written to each
    // other last. The chat forgets it, so it stays on this machine.
    class ChatHistory {
    public:
        static std::vector<Conversation::Said> With(const std::string& friendId);
        static void Keep(const std::string& friendId, const Conversation& talk);
    };
}
