#pragma once
#include "SocialServicesConnection.h"

// For platforms without a game service: nobody is ever signed in, and nothing waits for it.
class DefaultSocialServicesConnection : public SocialServicesConnection {
public:
    static constexpr const char* DEFAULT_DB_NAME = "Some Name";  // of who has none

    DefaultSocialServicesConnection() { onConnectSuccess(); }
    void Connect() override {}
    bool isConnected() const override { return false; }
    void Disconnect() override {}
    std::string GetId() const override;
    std::string GetName() const override;  // the player has it from then on
};
