#pragma once
#include "Engine/Time/RunState.h"
#include "StoreSettings.h"

// Knows where the servers are. Which ones a build uses is a number
// in its settings; the addresses come with the configuration.
class ServerConfigHelper {
public:
    static void SetWebAdresses(ServerNumberAsp serverNumberAsp, ServerSessionNumber sessionNumber);
    // Tells the backend client and the session client, once the configuration is there.
    static void InitServerAdress();

    static std::string CONFIG_ROOT();
    static std::string CONFIG_LINK() { return CONFIG_ROOT() + "config_"; }
    static std::string BAD_WORDS_LINK();

private:
    static std::string ChooseServerAsp();
    static std::string ChooseServerSession();
    static inline ServerNumberAsp _numberWebAsp = ServerNumberAsp::Standart;
    static inline ServerSessionNumber _numberServerSession = ServerSessionNumber::Standart;
    BEGINS_ANEW(_numberWebAsp, _numberServerSession)
};
