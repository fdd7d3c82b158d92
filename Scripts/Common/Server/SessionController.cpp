/*
 * Ties the session client to the game. Init hands the client its routines, socket and
 * registration, subscribes to its events once and starts the service; the events then show a
 * message, connect again or end in SendAway, which loads the kick scene. SignInAgain gets a new
 * sign-in from the backend and goes through Init once more. SendAway sets _isSentAway, which keeps
 * SignInAgain from trying any further.
 */
#include "SessionController.h"

#include "AccountController.h"
#include "ConfigurationValues.h"
#include "DeviceWebsocket.h"
#include "LevelLoader.h"
#include "Lumo.Client.Mediator/SessionApi.h"
#include "Lumo.Client.Mediator/SessionEvents.h"
#include "MenuKick.h"
#include "Messages.h"
#include "PostponeController.h"
#include "TestParams.h"
#include "UserData.h"

using namespace Lumo::Client::Mediator;

static void ShowEvent(const std::string& message) { Log::Information("<color=blue>" + message + "</color>"); }

void SessionController::Init() {
    // Only "0" turns the service off, while the two switches below need exactly "1". When it is
    // off at the first call, _isInitialized stays false, and StartService, StopService and OnPause
    // do nothing.
    if (ConfigurationValues::GetConfigurationString("ServerSessionEnable") == "0") return;
    Settings::StatusSendEnable = ConfigurationValues::GetConfigurationString("ServerSessionStatusEnable") == "1";
    _pauseCheckEnabled = ConfigurationValues::GetConfigurationString("ServerSessionCheckPauseEnable") == "1";
    Settings::StartRoutine = [self = Ref(this)](Routine routine) { self->Start(std::move(routine)); };
    Settings::StopAllRoutines = [self = Ref(this)] { self->StopAll(); };
    // The address is copied now: a later change of it counts only from the next Init.
    Settings::SocketCreator = [url = Settings::Address + "Common/"] { return std::make_shared<DeviceWebsocket>(url); };
    SessionApi::RegistrationInfo = {DAL::Settings::Token, uint8_t(DAL::Settings::Store()),
        uint8_t(DAL::Settings::Platform()), DAL::Settings::VersionId(), UserData::Rogue};
    // SignInAgain comes here again, and the handlers mustn't be added twice. The flag has to be
    // set before StartService, which does nothing without it.
    if (!std::exchange(_isInitialized, true)) Subscribe();
    StartService();
}

static void TellDevelopersOfEnd() {
    if (!TestParams::IsDevelopment) return;
    Messages::Show("Session service force closed", 5);
    ShowEvent("Session service force closed");
}

void SessionController::Subscribe() {
    SessionEvents::OnConnectionComplete.Add({this, [] { ShowEvent("OnConnectionComplete"); }});
    SessionEvents::OnRegisterComplete.Add({this, [] { ShowEvent("OnRegister session"); }});
    SessionEvents::OnRegisterFail.Add({this, [] { ShowEvent("OnRegister fail"); }});
    SessionEvents::OnEndService.Add({this, &TellDevelopersOfEnd});
    SessionEvents::OnFastMessage.Add({this, [](const std::string& text) { Messages::Show(text, 5); }});
    SessionEvents::OnForceKick.Add({this, [this] { SendAway("0783"); }});
    SessionEvents::OnSignedInElsewhere.Add({this, [this] { LeaveToOtherGame(); }});
    SessionEvents::OnAccountDeleted.Add({this, [this] { LoseAccount("kick.deleted"); }});
    SessionEvents::OnConnectionFail.Add({this, [this] { Start(ConnectAgain()); }});
}

// One try for each failure: if this one fails too, OnConnectionFail starts the next.
Routine SessionController::ConnectAgain() {
    constexpr float pause = 10;
    co_await RealSeconds(pause);
    StartService();
}

void SessionController::SendAway(const std::string& reason) {
    _isSentAway = true;
    MenuKick::reason = reason;
    onSentAway();
    LevelLoader::LoadLevel("KickScene");
}

void SessionController::LoseAccount(const std::string& reason) {
    PostponeController::Leave();
    SendAway(reason);
}
// Rather than both changing what he owns.
void SessionController::LeaveToOtherGame() {
    LoseAccount(AccountController::IsOpenedAgain() ? "kick.again" : "kick.elsewhere");
}

// Where no session server can tell, two games would go on taking the account from each other.
bool SessionController::IsAccountShared() {
    constexpr double period = 600;
    constexpr size_t most = 5;
    // Each call counts as one sign-in, and only those of the last 600 seconds remain. Five within
    // that time are still fine; the sixth makes 6 > 5 and answers true.
    std::erase_if(_signedInAgain, [](double time) { return time < Time::Now() - period; });
    _signedInAgain.push_back(Time::Now());
    return _signedInAgain.size() > most;
}

Routine SessionController::SignInAgain(bool wasGood) {
    constexpr float untilWeAreTold = 15, pause = 5;
    const Ref<SessionController> self = Instance();
    // Only a connected session can tell within the wait below that another game has taken the
    // account.
    if (self->_isInitialized && SessionApi::CurrentConnectStatus() != ConnectStatus::ReceivingMessages) StartService();
    co_await RealSeconds(untilWeAreTold);
    // wasGood is asked first, so a sign-in that never worked isn't counted as taken away.
    if (!self->_isSentAway && wasGood && self->IsAccountShared()) self->LeaveToOtherGame();
    while (!self->_isSentAway) {
        const auto reply = AccountController::SignIn(true);
        co_await reply->WaitUntilComplete();
        // LoseAccount sets _isSentAway, which ends the loop. After a success Init registers the
        // session with the new token.
        if (AccountController::HasEnded) self->LoseAccount("kick.deleted");
        else if (reply->Succeeded()) co_return self->Init();
        else co_await RealSeconds(pause);
    }
    // Sent away, this never returns, so that whoever awaits it, such as TransferController::Work,
    // doesn't go on sending.
    co_await Until([] { return false; });
}

void SessionController::StartService() {
    if (Instance() && Instance()->_isInitialized) SessionApi::StartService();
}
void SessionController::StopService() {
    if (Instance() && Instance()->_isInitialized) SessionApi::StopService(Lumo::Protocol::ExitType::NormalExit);
}

void SessionController::OnPause(bool paused) {
    if (!_isInitialized || !_pauseCheckEnabled) return;
    if (paused) SessionApi::SendPauseOnStatus();
    else SessionApi::SendPauseOffStatus();
}
