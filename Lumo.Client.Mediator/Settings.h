#pragma once
#include <functional>
#include <memory>

#include "Engine/Time/RunState.h"
#include "SocketAdapter.h"

namespace Lumo::Protocol {
    class ILogger {
    public:
        virtual ~ILogger() = default;
        virtual void Error(const std::string& message) = 0;
        virtual void Info(const std::string& message) = 0;
    };
}

namespace Lumo::Client::Mediator {
    // What the session client needs from the game.
    class Settings {
    public:
        static inline std::string Address;  // of the session server, "wss://.../"
        static inline bool StatusSendEnable = false;
        static constexpr float ReceivingMessagesTimeout = 5;  // seconds between two looks for messages

        static inline std::function<std::shared_ptr<SocketAdapter>()> SocketCreator;
        static inline std::function<void(Routine)> StartRoutine;
        static inline std::function<void()> StopAllRoutines;

        // Without one the session client is silent, as players know nothing of it.
        static void SetLogger(std::shared_ptr<Protocol::ILogger> logger) { _logger = std::move(logger); }
        static void Error(const std::string& message) {
            if (_logger) _logger->Error(message);
        }
        static void Info(const std::string& message) {
            if (_logger) _logger->Info(message);
        }

    private:
        static inline std::shared_ptr<Protocol::ILogger> _logger;
        BEGINS_ANEW(Address, StatusSendEnable, SocketCreator, StartRoutine, StopAllRoutines, _logger)
    };
}
