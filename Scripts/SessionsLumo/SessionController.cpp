/*
 * Connects the session library with the game. Init passes it settings, ways to run routines and
 * open a socket, and the player's registration, then subscribes to its events and starts the
 * service. The events become log lines, messages to the player or the kick scene. Starting,
 * stopping and reporting pauses do nothing until Init has got past its switch.
 */
#include "SessionController.h"

#include "Dal/DAL/Settings.h"
#include "DeviceWebsocket.h"
#include "GlobalVariables.h"
#include "LevelLoader.h"
#include "Lumo.Client.Mediator/SessionApi.h"
#include "Lumo.Client.Mediator/SessionEvents.h"
#include "PropManager.h"
#include "UserData.h"

using namespace Lumo::Client::Mediator;

static void ShowEvent(const std::string& message) { Log::Information("<color=blue>" + message + "</color>"); }

void SessionController::Init() {
    // Here "0" alone turns the service off and any other value leaves it on, whereas the two
    // options below need an exact "1".
    if (PropManager::GetConfigurationString("ServerSessionEnable") == "0") return;
    Settings::StatusSendEnable = PropManager::GetConfigurationString("ServerSessionStatusEnable") == "1";
    _pauseCheckEnabled = PropManager::GetConfigurationString("ServerSessionCheckPauseEnable") == "1";
    Settings::StartRoutine = [self = Ref(this)](Routine routine) { self->Start(std::move(routine)); };
    Settings::StopAllRoutines = [self = Ref(this)] { self->StopAll(); };
    // The address is put together now and not when a socket is made, so a later change of
    // Settings::Address takes effect here only through another Init.
    Settings::SocketCreator = [url = Settings::Address + "Common/"] { return std::make_shared<DeviceWebsocket>(url); };
    SessionApi::RegistrationInfo = {
        DAL::Settings::Token, uint8_t(DAL::Settings::Store()), uint8_t(DAL::Settings::Platform()), DAL::Settings::VersionId(), UserData::Rogue};
    // A further Init renews the settings but doesn't subscribe again, or the handlers would be
    // registered twice. The flag has to be set before StartService, which checks it.
    if (!std::exchange(_isInitialized, true)) Subscribe();
    StartService();
}

void SessionController::Subscribe() {
    SessionEvents::OnConnectionComplete.Add({this, [] { ShowEvent("OnConnectionComplete"); }});
    SessionEvents::OnRegisterComplete.Add({this, [] { ShowEvent("OnRegister session"); }});
    SessionEvents::OnRegisterFail.Add({this, [] { ShowEvent("OnRegister fail"); }});
    SessionEvents::OnEndService.Add({this, [] {
                                         if (!GlobalVariables::debug) return;
                                         PropManager::SendGlobalMessage("Session service force closed", 5);
                                         ShowEvent("Session service force closed");
                                     }});
    SessionEvents::OnFastMessage.Add({this, [](const std::string& text) { PropManager::SendGlobalMessage(text, 5); }});
    SessionEvents::OnForceKick.Add({this, [] { LevelLoader::LoadLevel("KickScene"); }});
}

void SessionController::StartService() {
    if (Instance() && Instance()->_isInitialized) SessionApi::StartService();
}
void SessionController::StopService() {
    if (Instance() && Instance()->_isInitialized) SessionApi::StopService(Lumo::Protocol::ExitType::NormalExit);
}

void SessionController::OnPause(bool paused) {
    if (_isInitialized && _pauseCheckEnabled) paused ? SessionApi::SendPauseOnStatus() : SessionApi::SendPauseOffStatus();
}
