#include "SocialServicesConnection.h"

#include "Engine/Data/StoredSettings.h"
#include "Engine/Log/Log.h"
#include "GPGManager.h"

static constexpr const char* isWanted = "IsConnectedToGameService";

SocialServicesConnection& SocialServicesConnection::instance() {
    Log::Information("SocialServicesConnection   instance");
    if (!_instance) _instance = std::make_shared<GooglePlaySocialServiceConnection>();
    return *_instance;
}
void SocialServicesConnection::ConnectAgain() {
    if (StoredSettings::Account().Get(isWanted, false)) instance().Connect();
}

GooglePlaySocialServiceConnection::GooglePlaySocialServiceConnection() {
    GPGManager::onSignInSuccess.Add([] {
        StoredSettings::Account().Set(isWanted, true);
        onConnectSuccess();
    });
    GPGManager::onSignInFail.Add([] { onConnectFailed(); });
}
void GooglePlaySocialServiceConnection::Connect() { GPGManager::SignIn(); }
void GooglePlaySocialServiceConnection::Disconnect() {
    StoredSettings::Account().Delete(isWanted);
    GPGManager::SignOut();
}
bool GooglePlaySocialServiceConnection::isConnected() const { return GPGManager::userSigned; }
std::string GooglePlaySocialServiceConnection::GetId() const { return GPGManager::GetPlayerId(); }
std::string GooglePlaySocialServiceConnection::GetName() const { return GPGManager::GetPlayerName(); }
