/*
 * Sets the program up once in OnCreated, then works through a queue of steps by looking at the
 * state of one step per frame. BuildSteps fills the queue in the order in which it is run, and
 * OnFrame starts the step at _currentStepIndex, waits while it is in progress and moves on only
 * when it finds SUCCESS. A step never moves the index itself: it just sets its State, at once or
 * from a later answer. _stepBegan is shared with TellWhenSlow, which measures from it how long the
 * current step has taken.
 */
#include "GameStartController.h"

#include <algorithm>
#include <array>

#include "AccountController.h"
#include "AchievementController.h"
#include "Dal/DAL/Settings.h"
#include "Dal/DAL/Transport/WebController.h"
#include "Defines.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/LocalizedText.h"
#include "Engine/Program/Device.h"
#include "Engine/Text/DateTime.h"
#include "Engine/Text/Text.h"
#include "GameSettings.h"
#include "GameStartSteps.h"
#include "GarageActions.h"
#include "LanguageInitializer.h"
#include "LeaderboardController.h"
#include "ServerConfigHelper.h"
#include "SocialServicesConnection.h"
#include "TransferController.h"

using State = GameStep::StartStepState;

void GameStartController::OnCreated() {
    Device::KeepAwake(true);
    LanguageInitializer::Initialize();
    FillLabels();
    PrepareBackend();
    BuildSteps();
    AchievementController::Initialize();
    LeaderboardController::Initialize();
    GarageActions::AddForEachVisit(&SocialServicesConnection::ConnectUnlessRefused);
    // The first step counts its waiting time from here, since OnFrame sets _stepBegan only when a
    // step has succeeded.
    _stepBegan = Time::Now();
}

void GameStartController::FillLabels() {
    _labelVersion->SetText(GameSettings::FullGameVersion());
    _labelNotice->Object()->Get<LocalizedText>()->SetArgument(std::to_string(DateTime::Local().Year()));
    // Hidden until ShowPlayerId, because the id is known only after the sign-in.
    _labelPlayerId->Object()->SetActive(false);
}

void GameStartController::PrepareBackend() {
    const GameSettings& build = GameSettings::Instance();
    // Whatever the DAL wants done in the background goes into the queue of TransferController; the
    // other two arguments are not used.
    DAL::Settings::DataTaskToWorker = [](const auto& task, const auto&, const auto&) {
        TransferController::Instance().EnqueueTask(task);
    };
    ServerConfigHelper::SetWebAdresses(build.Settings().serverNumberAsp, build.Settings().serverSessionNumber);
    // The settings outlive this component, so a second visit to the start scene in the same run
    // must not initialize them again.
    if (!DAL::Settings::IsInited()) {
        const auto logger = std::make_shared<TransferController::EngineInnerLogger>();
        DAL::Settings::Init(build.Store(), build.Settings().gameVersion, logger);
    }
    DAL::Settings::AnalyticsEnable = !Defines::EngineEditor;
    DAL::WebController::ExternalRequestToServer = &TransferController::RequestToServer;
}

void GameStartController::BuildSteps() {
    // Without the version check the queue is one step shorter, and the progress numbers go from 50
    // straight to 85.
    const bool checksVersion = !Defines::EngineWebGL && !Defines::Premium;
    const auto add = [this](std::unique_ptr<GameStep> step) { _steps.push_back(std::move(step)); };
    // The number is the place on the progress bar, not the index: the order of running is the
    // order of these calls. The constructor of a step already announces its number to the bar, so
    // a step that isn't built isn't counted there.
    add(std::make_unique<InternetCheckStep>(1, _loadingLabelGO));
    add(std::make_unique<DownloadConfigStep>(10, _blockVersionGO));
    add(std::make_unique<RelayInitStep>(15));
    add(std::make_unique<GetServerTimeStep>(20));
    add(std::make_unique<DownloadGameDataCheckStep>(40));
    add(std::make_unique<LocalizationDownloadStep>(50));
    if (checksVersion) add(std::make_unique<BlockVersionStep>(60, _tooOldGO));
    const Handler<> onSignedIn(this, &GameStartController::ShowPlayerId);
    add(std::make_unique<AuthorizationASPStep>(85, onSignedIn, _lostGO, _noRoomGO, _serverFullGO));
    add(std::make_unique<CatalogLoadStep>(87));
    add(std::make_unique<InitUserStep>(100));
    add(std::make_unique<InitAnalyticsStep>(120));
    add(std::make_unique<GdprStep>(125));
    add(std::make_unique<InitAdsStep>(130));
    add(std::make_unique<InitPurchaseStep>(140));
    add(std::make_unique<StepRelayTypesRegister>(150));
    add(std::make_unique<LoadNewsStep>(160));
    add(std::make_unique<LevelLoadStep>(170));
}

void GameStartController::OnFrame() {
    // Past the last step there is nothing left to do, and TellWhenSlow isn't called any more
    // either.
    if (_currentStepIndex >= int(_steps.size())) return;
    GameStep& step = *_steps[size_t(_currentStepIndex)];
    const std::string name = step.ToString();
    switch (step.State) {
        case State::READY_TO_START:
            _isFailureTold = false;
            Log::Information(Text::Format("<color=blue>{0} {1} start</color>", _currentStepIndex, name));
            // An exception counts as a failure of the step, so it can't leave the frame loop. The
            // FAILED branch then deals with it in the next frame. A step that succeeds within
            // ProcessStep takes two frames: one to start it, one to see SUCCESS and raise the
            // index.
            try {
                step.ProcessStep();
            } catch (...) {
                LogCurrentError("the start step " + name);
                step.State = State::FAILED;
            }
            LoadingProgressBar::StepStarted(step.StepNum);
            break;
        case State::IN_PROGRESS:
            break;
        case State::SUCCESS:
            Log::Information(Text::Format("<color=blue>{0} from {1} success finish</color>", _currentStepIndex, name));
            _currentStepIndex++;
            _stepBegan = Time::Now();
            break;
        case State::FAILED:
            // A failed step is seen here again each frame, so the flag keeps the log to one line
            // per try; READY_TO_START clears it.
            if (!std::exchange(_isFailureTold, true))
                Log::Information(Text::Format("<color=red>{0} from {1} failed</color>", _currentStepIndex, name));
            // If the step isn't to be repeated it stays FAILED, the index stands still and no
            // later step ever runs.
            if (step.IsRepeatAfterFail()) step.State = State::READY_TO_START;
            break;
    }
    TellWhenSlow();
}

static bool IsShown(const Ref<SceneObject>& object) { return object->IsActive(); }

// However often the step is tried.
void GameStartController::TellWhenSlow() {
    constexpr double patience = 8;
    const std::array reasons{_blockVersionGO, _tooOldGO, _loadingLabelGO, _lostGO, _noRoomGO, _serverFullGO};
    // A window that already names the reason takes the place of the general one. Otherwise a step
    // begun at second 20 brings up _slowGO once second 28 has passed.
    const bool knowsWhy = std::ranges::any_of(reasons, &IsShown);
    _slowGO->SetActive(!knowsWhy && Time::Now() > _stepBegan + patience);
}

// Needs a current step, as the index isn't checked. The reset makes it READY_TO_START, so the next
// OnFrame runs its ProcessStep again, now with the new account.
void GameStartController::BeginAnew() {
    AccountController::BeginAnew();
    _steps[size_t(_currentStepIndex)]->ResetState();
}

void GameStartController::ShowPlayerId() {
    _labelPlayerId->SetText(Text::Format("{0}: {1}", Localization::Text("0355"), DAL::Settings::UserId()));
    _labelPlayerId->Object()->SetActive(true);
}
