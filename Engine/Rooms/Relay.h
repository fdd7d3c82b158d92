#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <string>

struct RelaySettings {
    std::string applicationId, chatApplicationId;
    bool isSelfHosted = false;
    std::string address;
    int port = 0;
};

// The service that games meet in. So far it only knows where that is, and how types of the game's own travel.
class Relay {
public:
    static void SetSettings(const RelaySettings& settings) { _settings = settings; }
    static const RelaySettings& Settings() { return _settings; }

    struct CustomType {
        std::function<std::string(const void* value)> write;
        std::function<bool(const std::string& bytes, void* value)> read;
    };
    static void RegisterType(uint8_t code, CustomType type) { _types[code] = std::move(type); }

private:
    static inline RelaySettings _settings;
    static inline std::map<uint8_t, CustomType> _types;
};
