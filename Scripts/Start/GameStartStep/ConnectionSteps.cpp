/*
 * Takes the start of the game through its connections: is the network there, what does the
 * configuration say, how are relay and chat reached, and what time is it at the server. A step
 * begins in ProcessStep and reports its outcome with End, mostly from a handler that is called
 * when the answer comes. The configuration has to be loaded before the relay step, which reads its
 * values and the RelayId that DownloadConfigStep sets. A failed check or download shows a window
 * in place of the progress bar and leads to another try.
 */
#include "ConfigLoader.h"
#include "ConfigurationValues.h"
#include "Dal/DAL/Api/RoomsAPI.h"
#include "Defines.h"
#include "Engine/Chat/HostChat.h"
#include "Engine/Data/Bytes.h"
#include "Engine/Network/HostNames.h"
#include "Engine/Rooms/Relay.h"
#include "Engine/Routines/LastingWork.h"
#include "Engine/Text/Text.h"
#include "Events.h"
#include "GameSettings.h"
#include "GameStartSteps.h"
#include "GetServerDateTime.h"
#include "PartnerLife.h"
#include "ServerConfigHelper.h"
#include "TestParams.h"
#include "UnlikeVersion.h"
#include "WaitingRoutines.h"

InternetCheckStep::InternetCheckStep(int stepNum, Ref<SceneObject> noInternet)
    : GameStep(stepNum), _noInternet(noInternet) {
    // Makes the failure that OnAnswer reports a reason to repeat the step, not the end of the
    // start.
    _isRepeatAfterFail = true;
    // Brings bar and window to their starting state, so the notice is hidden before the first
    // answer.
    ResetState();
}
void InternetCheckStep::ProcessStep() {
    GameStep::ProcessStep();
    HostNames::Ask(GameSettings::Instance().Hosts().ReachabilityHost(), {this, &InternetCheckStep::OnAnswer});
}
void InternetCheckStep::OnAnswer(bool isThere) {
    LoadingProgressBar::SetActive(isThere);
    Show(_noInternet, !isThere);
    if (isThere) return End(true);
    constexpr float pause = 2;
    // The failure is reported 2 seconds late. Without the pause, a step that repeats after failing
    // would ask again at once, and the notice would hardly be seen.
    LastingWork::Start(WaitingRoutines::WaitWhile(pause, Handler<>(this, [this] { End(false); })));
}
void InternetCheckStep::ResetState() {
    GameStep::ResetState();
    LoadingProgressBar::SetActive(true);
    Show(_noInternet, false);
}

void DownloadConfigStep::ProcessStep() {
    GameStep::ProcessStep();
    ConfigLoader::Instance()->LoadConfig(
        Handler<>(this, &DownloadConfigStep::OnDone), Handler<>(this, &DownloadConfigStep::OnFail));
}
void DownloadConfigStep::OnDone() {
    GameSettings::RelayId = ConfigurationValues::GetConfigurationStringByPlatform("RelayID");
    const DebugSettings& debug = GameSettings::Instance().Debug();
    // The debug settings replace the configured RelayId in the editor alone; a built game ignores
    // them even when the option is on.
    if (Defines::EngineEditor && debug.isLocalRelayIdEnabled) GameSettings::RelayId = debug.localRelayId;
    const std::string localTexts = ConfigurationValues::GetConfigurationStringByPlatform("ActiveLocalLocalization");
    GameSettings::IsLocalLocalizationEnabled = localTexts == "1";
    try {
        // A configuration without usable server addresses throws here and is treated like a failed
        // download. End(true) comes after this, so the step can't succeed with addresses missing.
        ServerConfigHelper::InitServerAdress();
    } catch (const std::exception& error) {
        Log::Error(std::string("The configuration names no servers: ") + error.what());
        return OnFail();
    }
    End(true);
    Events::ConfigLoaded();
    LoadingProgressBar::SetActive(true);
    Show(_blockingWindow, false);
}
void DownloadConfigStep::OnFail() {
    End(false);
    LoadingProgressBar::SetActive(false);
    Show(_blockingWindow, true);
    // The window stays up until a later try reaches OnDone, which hides it and brings the bar
    // back.
    TryAgainSoon();
}

// Fetches a ticket and key for whoever connects to the relay or the chat. The answer is called on
// success and on failure alike, so the asker isn't left waiting: a failure gives an empty ticket
// and key with the reason. The callbacks hold a copy of answer because the reply may come after
// this function has returned.
static void AskForAdmission(const std::function<void(const RelaySettings::Admission&)>& answer) {
    using Reply = Marrow::Common::AloneValueResponse<Marrow::Common::Rooms::Admission>;
    DAL::Common::RoomsAPI::Enter()
        ->Subscribe([answer](const Reply& reply) {
            // A reply without a value becomes an empty admission, so ticket and key come out as
            // "". Text that isn't valid Base64 ends the same way below.
            const Marrow::Common::Rooms::Admission admission = reply.Value.value_or(Marrow::Common::Rooms::Admission());
            if (reply.Value) UnlikeVersion::HearOfHost(admission.Version);
            const std::string ticket = Bytes::FromBase64(admission.TicketToken).value_or("");
            const std::string key = Bytes::FromBase64(admission.KeyToken).value_or("");
            answer({ticket, key, "the account is not signed in"});
        })
        ->Catch([answer](const std::string& why) {
            answer({"", "", why});
        });
}
void RelayInitStep::ProcessStep() {
    RelaySettings settings;
    settings.applicationId = ConfigurationValues::GetConfigurationStringByPlatform("RelayAppId");
    settings.chatApplicationId = ConfigurationValues::GetConfigurationStringByPlatform("RelayAppIdChat");
    settings.isSelfHosted = ConfigurationValues::GetConfigBool("RelaySelfHosted");
    if (settings.isSelfHosted) {
        settings.address = ConfigurationValues::GetConfigurationStringByPlatform("RelaySelfHostAddress");
        settings.port = ConfigurationValues::GetConfigIntByPlatform("RelaySelfHostPort");
    }
    // RelayId and game version are joined with a space: "7" and "1.2" give "7 1.2". This is why
    // the configuration step must be over.
    settings.version = GameSettings::RelayId + " " + GameSettings::Version().Number;
    // Handed over as a function and not called here, so a ticket is fetched when a connection asks
    // for one. The step itself can end at once without waiting for the network.
    settings.askForAdmission = &AskForAdmission;
    Relay::SetSettings(settings);
    const int chatPort = ConfigurationValues::GetConfigIntByPlatform("ChatPort");
    // Port 0 means that no chat host is configured; then, and for partners, ChatClient::Make keeps
    // what it had.
    if (chatPort && !PartnerLife::IsPartner()) {
        const std::string address = ConfigurationValues::GetConfigurationStringByPlatform("ChatAddress");
        const auto dial = HostChat::ByNetwork(address, chatPort, &AskForAdmission);
        // Captures by copy, since the function is kept and used after this step is over.
        ChatClient::Make = [=](ChatClient::Listener& listener) { return std::make_unique<HostChat>(listener, dial); };
    }
    End(true);
}

// The time may come before the step begins: then it is over already.
GetServerTimeStep::GetServerTimeStep(int stepNum) : GameStep(stepNum) {
    Events::waitServerTime.Add({this, &GetServerTimeStep::TimeGetted});
}
void GetServerTimeStep::ProcessStep() {
    const Ref<GetServerDateTime> clock = GetServerDateTime::Instance();
    // With the time already there, beginning again would undo a finished step. Without a clock
    // there is nobody to ask, and the step waits for the event.
    if (State == StartStepState::SUCCESS || !clock) return;
    GameStep::ProcessStep();
    clock->ForceServerTime();
}
void GetServerTimeStep::TimeGetted() {
    // One answer is enough: later announcements of the time must not end the step again.
    Events::waitServerTime.Remove({this, &GetServerTimeStep::TimeGetted});
    if (TestParams::IsDevelopment) {
        const std::string time = GetServerDateTime::DateForSQL();
        Log::Information(Text::Format("//!! step {0} - time getted! Time is {1}", ToString(), time));
    }
    End(true);
}
