/*
 * Signs the player in to the game service through GPGManager and tries again while he wants it.
 * That wish is a stored account setting, taken as true until he disconnects. Both sign-in events
 * come back to the one connection object, which notes the wish, tells its own listeners and after
 * a failure starts a delayed new attempt.
 */
#include "SocialServicesConnection.h"

#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Log/Log.h"
#include "Engine/Routines/LastingWork.h"
#include "GPGManager.h"
#include "Garage.h"
#include "Messages.h"

static constexpr const char* isWanted = "IsConnectedToGameService";

SocialServicesConnection& SocialServicesConnection::instance() {
    Log::Information("SocialServicesConnection   instance");
    if (!_instance) _instance = std::make_shared<GooglePlaySocialServiceConnection>();
    return *_instance;
}
void SocialServicesConnection::ConnectUnlessRefused() {
    if (!StoredSettings::Account().Get(isWanted, true)) return;
    // Made before the sign-in, as its constructor is what listens for the outcome.
    instance();
    GPGManager::SignIn();
}

GooglePlaySocialServiceConnection::GooglePlaySocialServiceConnection() {
    GPGManager::onSignInSuccess.Add({this, &GooglePlaySocialServiceConnection::OnSignedIn});
    GPGManager::onSignInFail.Add({this, &GooglePlaySocialServiceConnection::OnFailed});
}
void GooglePlaySocialServiceConnection::OnSignedIn() {
    _isAskedFor = false;
    StoredSettings::Account().Set(isWanted, true);
    onConnectSuccess();
}
void GooglePlaySocialServiceConnection::OnFailed() {
    // The exchange clears the flag while reading it, so a later failure that he didn't cause shows
    // no message.
    if (std::exchange(_isAskedFor, false)) Messages::Show(Localization::Text("stats.connect.failed"), 4);
    onConnectFailed();
    if (!_again.IsRunning()) _again = LastingWork::Start(TryAgain());
}
Routine GooglePlaySocialServiceConnection::TryAgain() {
    constexpr float pause = 60;
    co_await Seconds(pause);
    co_await Until(&Garage::IsHere);
    // The setting is read anew after the wait, so a disconnect in the meantime ends the attempts.
    ConnectUnlessRefused();
}
void GooglePlaySocialServiceConnection::Connect() {
    _isAskedFor = true;
    GPGManager::SignIn();
}
void GooglePlaySocialServiceConnection::Disconnect() {
    StoredSettings::Account().Set(isWanted, false);
    GPGManager::SignOut();
}
bool GooglePlaySocialServiceConnection::isConnected() const { return GPGManager::userSigned; }
std::string GooglePlaySocialServiceConnection::GetId() const { return GPGManager::GetPlayerId(); }
std::string GooglePlaySocialServiceConnection::GetName() const { return GPGManager::GetPlayerName(); }
