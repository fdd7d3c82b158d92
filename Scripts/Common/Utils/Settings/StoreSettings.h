#pragma once
#include "Engine/Describe/Describe.h"

// Which of the backend's addresses a build uses. The first four come with the server's configuration.
enum class ServerNumberAsp : uint8_t {
    Standart = 1,
    Standart2,
    Standart3,
    Standart4,
    DevelopLocal = 200,
    DevelopOuter
};
enum class ServerSessionNumber : uint8_t { Standart = 1, Standart2, Develop = 200 };
DESCRIBE_ENUM(ServerNumberAsp, (Standart, Standart2, Standart3, Standart4, DevelopLocal, DevelopOuter))
DESCRIBE_ENUM(ServerSessionNumber, (Standart, Standart2, Develop))

// What is different in the build for each store.
struct StoreSettings {
    std::string gameVersion, bundleVersion;
    ServerNumberAsp serverNumberAsp = ServerNumberAsp::Standart;
    ServerSessionNumber serverSessionNumber = ServerSessionNumber::Standart2;

    DESCRIBE(StoreSettings, (), (gameVersion, bundleVersion, serverNumberAsp, serverSessionNumber))
};

// Switches for developers.
struct DebugSettings {
    bool isLocalRelayIdEnabled = false;  // in the editor localRelayId decides who meets in rooms
    std::string localRelayId;
    bool isLocalBlocksParamsEnabled = false;  // the game's tables come with the game and are not downloaded

    DESCRIBE(DebugSettings, (), (isLocalRelayIdEnabled, localRelayId, isLocalBlocksParamsEnabled))
};

// Where the game looks for its servers. Whoever starts the game can name other ones:
//     ./play --set ConfigurationRoot=https://game.example:4441/
struct HostSettings {
    std::string configuration;  // all else that the game needs to know of its servers lies there
    std::string update;         // of the notice that there is a newer version; none: the same host
    std::string reachability;   // a name that can be found whenever there is a network; none: the same host
    std::string store;          // the game in its store, for when there is no configuration that says it
    std::string developLocal, developOuter, developSession;

    std::string ConfigurationRoot() const;
    std::string UpdateRoot() const;
    std::string ReachabilityHost() const;

    DESCRIBE(HostSettings, (), (configuration, update, reachability, store, developLocal, developOuter, developSession))
};
