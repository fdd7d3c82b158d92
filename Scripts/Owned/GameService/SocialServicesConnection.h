#pragma once
#include <memory>
#include <string>

#include "Engine/Events/HandlerList.h"
#include "Engine/Routines/Routine.h"

// The player's link to the game service of his platform. The game makes it whenever he is in the garage without it,
// unless he has ended it in the options; there he also makes it himself.
class SocialServicesConnection : public Referable {
public:
    static inline HandlerList<> onConnectSuccess, onConnectFailed;

    static SocialServicesConnection& instance();  // made on first use
    static bool isInstanceConnected() { return _instance && _instance->isConnected(); }
    static void ConnectUnlessRefused();  // unless he doesn't want it

    virtual ~SocialServicesConnection() = default;
    virtual void Connect() = 0;
    virtual bool isConnected() const = 0;
    virtual void Disconnect() = 0;
    virtual std::string GetId() const = 0;
    virtual std::string GetName() const = 0;

private:
    static inline std::shared_ptr<SocialServicesConnection> _instance;
    BEGINS_ANEW(_instance)
};

// By way of the GPGManager.
class GooglePlaySocialServiceConnection : public SocialServicesConnection {
public:
    GooglePlaySocialServiceConnection();
    void Connect() override;
    bool isConnected() const override;
    void Disconnect() override;
    std::string GetId() const override;
    std::string GetName() const override;

private:
    void OnSignedIn();
    void OnFailed();
    static Routine TryAgain();

    bool _isAskedFor = false;  // by the player, who then wants to hear why it failed
    Routine _again;
};
