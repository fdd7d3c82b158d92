/*
 * Signs the player in, loads what is his and starts the services that come after it. Some steps
 * only set work going and end at once, so the start doesn't wait for them; the others stay
 * IN_PROGRESS until a handler calls End. The sign-in never ends as FAILED through its own
 * handlers: each trouble leads to TryAgainSoon or straight to ResetState, and so back to
 * ProcessStep.
 */
#include "AccountController.h"
#include "AnalyticsManager.h"
#include "Dal/Marrow/Legacy/Catalogs/DbCatalog.h"
#include "Engine/Data/Localization.h"
#include "Engine/Rooms/Relay.h"
#include "Engine/Routines/LastingWork.h"
#include "Engine/Services/Consent.h"
#include "GameSettings.h"
#include "GameStartSteps.h"
#include "NewsController.h"
#include "PropManager.h"
#include "ServersDisk.h"
#include "SessionController.h"
#include "TransferController.h"
#include "UIBanController.h"
#include "UserData.h"
#include "UserInitializer.h"
#include "VectorData.h"

AuthorizationASPStep::AuthorizationASPStep(
    int stepNum, Handler<> successCallback, Ref<SceneObject> lost, Ref<SceneObject> noRoom, Ref<SceneObject> serverFull)
    : GameStep(stepNum),
      _successCallback(std::move(successCallback)),
      _lost(lost),
      _noRoom(noRoom),
      _serverFull(serverFull) {
    ResetState();
}
void AuthorizationASPStep::ResetState() {
    GameStep::ResetState();
    LoadingProgressBar::SetActive(true);
    UIBanController::SetActive(false);
}
void AuthorizationASPStep::ProcessStep() {
    GameStep::ProcessStep();
    const AccountController::Login login = AccountController::GetLogin();
    // Both are set anew on each try, so they vanish once there is a device id. Without one exactly
    // one of them shows: _lost if the account is lost, otherwise _noRoom. No request is sent then.
    Show(_lost, login.DeviceID.empty() && AccountController::IsLost());
    Show(_noRoom, login.DeviceID.empty() && !AccountController::IsLost());
    if (login.DeviceID.empty()) return TryAgainSoon();
    // The settings have to name the account before SignIn is called. What is thrown here takes the
    // same way as an error that arrives later.
    try {
        DAL::Settings::SetAccountId(login.OuterID);
        DAL::Settings::SetDeviceId(login.DeviceID);
        DAL::Settings::SetPlatform(login.Platform);
        AccountController::SignIn()
            ->Subscribe({this, &AuthorizationASPStep::OnReply})
            ->Catch({this, &AuthorizationASPStep::OnError});
    } catch (const std::exception& error) {
        OnError(error.what());
    }
}
void AuthorizationASPStep::OnReply(const Marrow::Common::Account::AuthorizationResponse& reply) {
    // Any reply, even a refusal, takes away the message about the server's disk.
    Show(_serverFull, false);
    // Here the id is given up and the step is ready again at once, without the pause, so the next
    // frame signs in anew.
    if (reply.Error == Marrow::Enums::ErrorCode::AccountOfHost) {
        AccountController::LeaveIdToOthers();
        return ResetState();
    }
    if (reply.IsError()) {
        // The text is looked up by the number of the error: code 7 gives "Error_7". The player
        // sees it only if there is such a text; the log gets it in any case.
        const std::string text = "Error_" + std::to_string(int(reply.Error));
        Log::Error("The server refuses the login: " + text);
        if (Localization::Has(text)) PropManager::SendGlobalMessage(Localization::Text(text), 5);
        return TryAgainSoon();
    }
    UserData::IsMigratedNow = reply.IsMigratedNow;
    UserData::IsNewUser = reply.IsNewUser;
    UserData::Rogue = reply.Rogue;
    // This only sets State. The controller looks at it in a later frame, so the session and the
    // callback below are done before the next step starts.
    End(true);
    LoadingProgressBar::SetActive(true);
    UIBanController::SetActive(false);
    SessionController::Instance()->Init();
    _successCallback();
}
void AuthorizationASPStep::OnError(const std::string& error) {
    Log::Error("Server ASP FAIL error:" + error);
    // Damage goes before fullness: it brings its own notice, while otherwise the text depends on
    // whether the account is at home. For any other error the window is hidden, though its text is
    // still set.
    const bool isDamaged = ServersDisk::IsDamaged(error);
    Show(_serverFull, isDamaged || ServersDisk::IsFull(error));
    const char* notice = "start.server.disk";
    if (isDamaged) notice = ServersDisk::NoticeOf(error);
    else if (AccountController::IsAtHome()) notice = "notice.disk";
    _serverFull->GetBelow<Label>()->SetText(Localization::Text(notice));
    TryAgainSoon();
}

// If InitCatalogs throws, End isn't reached and the controller marks the step as FAILED.
void CatalogLoadStep::ProcessStep() {
    Marrow::Legacy::Catalogs::DbCatalog::InitCatalogs();
    End(true);
}

// Tells the transfer queue to send what it holds before the loading starts. The step ends only
// when LoadData calls OnComplete.
void InitUserStep::ProcessStep() {
    GameStep::ProcessStep();
    TransferController::Instance().SendAll();
    LastingWork::Start(UserInitializer::LoadData({this, &InitUserStep::OnComplete}));
}

void InitAnalyticsStep::ProcessStep() {
    GameStep::ProcessStep();
    Log::Information("InitAnalyticsStep  ProcessStep");
    // Added before Initialization, so the event isn't missed even if it is raised within that
    // call. AnaluticsInitDone removes it again, or a later event would open another session.
    AnalyticsManager::onInitialized.Add({this, &InitAnalyticsStep::AnaluticsInitDone});
    AnalyticsManager::Instance().Initialization();
}
void InitAnalyticsStep::AnaluticsInitDone() {
    AnalyticsManager::onInitialized.Remove({this, &InitAnalyticsStep::AnaluticsInitDone});
    AnalyticsManager::Instance().NewGameSession();
    End(true);
    Log::Information("//!! InitAnalyticsStep Finish");
}

// Ends first, so neither the other stores nor an error of consent can hold up the start. The form
// is asked for only after the state was updated without an error; failures go to the log alone.
void GdprStep::ProcessStep() {
    End(true);
    if (GameSettings::Instance().Store() != Marrow::Enums::Store::GooglePlay) return;
    Consent::Update({.underAge = false}, [](const std::string& error) {
        if (error.empty())
            Consent::ShowFormIfRequired([](const std::string& problem) {
                if (!problem.empty()) Log::Error("The form of consent: " + problem);
            });
        else Log::Error("The state of consent: " + error);
    });
}

void StepRelayTypesRegister::ProcessStep() {
    VectorData::Register();
    End(true);
}

void LoadNewsStep::ProcessStep() {
    NewsController::Instance().LoadMessages();
    End(true);
}
