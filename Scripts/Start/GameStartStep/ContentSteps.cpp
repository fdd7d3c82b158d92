/*
 * Loads what the game needs to run, checks that its version may still play, and opens the first
 * scene. Game data is tried again without a limit here, while texts are given up after a few
 * failures because the game can do without the new ones. The version check decides on the spot and
 * blocks the start with a window. LevelLoadStep comes last in this chain, as it leaves for another
 * scene.
 */
#include "Career.h"
#include "ConfigurationValues.h"
#include "DownloadGameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Program/Device.h"
#include "Engine/Program/Setting.h"
#include "Engine/Text/Text.h"
#include "GameMode.h"
#include "GameStartSteps.h"
#include "LevelLoader.h"
#include "LocalizationDownloader.h"
#include "Maps.h"
#include "ModeController.h"
#include "PartnerLife.h"
#include "QBRgarageManager.h"
#include "RelayController.h"
#include "Versions.h"

void DownloadGameDataCheckStep::ProcessStep() {
    GameStep::ProcessStep();
    DownloadGameData::LoadGameData(
        Handler<>(this, &DownloadGameDataCheckStep::OnSuccess), Handler<>(this, &DownloadGameDataCheckStep::OnFail));
}
void DownloadGameDataCheckStep::OnSuccess() {
    End(true);
    // Follows the successful download, so the maps are not asked for while the game data is still
    // missing.
    Maps::GetMaps();
}
void DownloadGameDataCheckStep::OnFail() {
    End(false);
    TryAgainSoon();
}

LocalizationDownloadStep::LocalizationDownloadStep(int stepNum) : GameStep(stepNum) {
    // Subscribed in the constructor and not in ProcessStep, so further tries don't add the handler
    // again. Complete is raised for failures too, which is why ReadyStep looks at isFail.
    LocalizationDownloader::Complete.Add({this, &LocalizationDownloadStep::ReadyStep});
}
void LocalizationDownloadStep::ProcessStep() {
    GameStep::ProcessStep();
    LocalizationDownloader::Init();
}
void LocalizationDownloadStep::ReadyStep() {
    constexpr int mostTries = 3;  // the game has texts of its own
    // Failures 1 and 2 lead to another try; at the third, 3 < 3 is false and the step ends as a
    // success. The counter doesn't move when the download worked.
    if (LocalizationDownloader::isFail && ++_failures < mostTries) return TryAgainSoon();
    End(true);
    Localization::Forget();
}

BlockVersionStep::BlockVersionStep(int stepNum, Ref<SceneObject> blockingWindow)
    : GameStep(stepNum), _blockingWindow(blockingWindow) {
    ResetState();
}
void BlockVersionStep::ProcessStep() {
    const std::string oldest = ConfigurationValues::GetConfigurationStringByPlatform("LastAvaliableVersion");
    // The oldest version allowed may itself play, since equality counts as new enough.
    const bool isNewEnough = CheckFirstMoreOrEquallySecond(Device::Version(), oldest);
    End(isNewEnough);
    LoadingProgressBar::SetActive(isNewEnough);
    Show(_blockingWindow, !isNewEnough);
}
void BlockVersionStep::ResetState() {
    GameStep::ResetState();
    LoadingProgressBar::SetActive(true);
    Show(_blockingWindow, false);
}
bool BlockVersionStep::CheckFirstMoreOrEquallySecond(const std::string& first, const std::string& second) {
    // This count serves the log line alone; the decision comes from Versions::Compare.
    const size_t both = std::min(Text::Split(first, '.').size(), Text::Split(second, '.').size());
    Log::Information(Text::Format("BlockVersion compare {0} and {1} where maxIndex: {2}", second, first, both));
    try {
        return Versions::Compare(first, second) >= 0;
    } catch (const BadValue& mistake) {
        // Nobody is locked out by a slip in the configuration.
        Log::Error("The oldest version that may play is not a number: " + std::string(mistake.what()));
        return true;
    }
}

// For whoever makes a scene and wants to walk in it with all that he owns.
static const Setting<std::string> firstScene("FirstScene", "");

void LevelLoadStep::ProcessStep() {
    GameStep::ProcessStep();
    Career::Begin();
    // Partners go their own way before the scene setting and the privacy question are looked at.
    if (PartnerLife::IsPartner()) return PartnerLife::Enter();
    const std::string& scene = firstScene;
    // Calls StartOfflineGameOn directly, so the named scene is used as it is, without the mode
    // checks or the random choice of a map.
    if (!scene.empty()) return RelayController::StartOfflineGameOn(scene, int(GameMode::Tutorial));
    // The garage opens only after the privacy policy has been accepted; until then the start leads
    // to its scene.
    LevelLoader::LoadLevel(QBRgarageManager::IsPrivacyAccepted() ? "GaragePlayer" : "PrivacyPolicy");
}
