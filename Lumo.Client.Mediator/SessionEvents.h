#pragma once
#include <string>

#include "Engine/Events/HandlerList.h"

namespace Lumo::Client::Mediator {
    // What the session server tells, and how the connection to it fares.
    class SessionEvents {
    public:
        static inline HandlerList<> OnConnectionComplete, OnConnectionFail, OnRegisterComplete, OnRegisterFail;
        static inline HandlerList<> OnChatBan, OnForceKick, OnSignedInElsewhere;
        static inline HandlerList<> OnAccountDeleted, OnEndService, OnGetOutcomes;
        static inline HandlerList<uint8_t> OnChatPrevention;
        static inline HandlerList<const std::string&> OnFastMessage;

        // Turns one message of the server into one of these.
        static void ReadEvent(const std::string& body);
    };
}
