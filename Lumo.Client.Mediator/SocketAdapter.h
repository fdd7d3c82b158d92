#pragma once
#include <optional>
#include <string>

#include "Engine/Routines/Routine.h"

namespace Lumo::Client::Mediator {
    // A connection to the session server. The game supplies it.
    class SocketAdapter {
    public:
        explicit SocketAdapter(std::string url) : CurrentURL(std::move(url)) {}
        virtual ~SocketAdapter() = default;

        const std::string CurrentURL;
        virtual std::string Error() const = 0;  // empty while all is well
        virtual bool IsConnected() const = 0;
        virtual void Send(const std::string& bytes) = 0;
        virtual std::optional<std::string> Recv() = 0;  // the oldest message that has arrived
        virtual void Close() = 0;
        virtual bool Connect() = 0;  // begins, or begins anew; false when there is no hope
    };
}
