#pragma once
#include <string>

namespace Lumo::Client::Mediator {
    class Settings {
    public:
        static inline std::string Address;  // of the session server, "wss://..."
    };
}
