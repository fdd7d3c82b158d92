/*
 * Fills GameData with the game's tables, either from a JSON resource on the device or from a
 * download whose address ends in the device's version. A downloaded body goes through Install, and
 * its result decides which of the two callbacks the caller hears.
 */
#include "DownloadGameData.h"

#include "ConfigurationValues.h"
#include "Engine/Content/Resources.h"
#include "Engine/Data/Bytes.h"
#include "Engine/Data/GameData.h"
#include "Engine/Log/Log.h"
#include "Engine/Program/Device.h"
#include "Engine/Routines/LastingWork.h"
#include "Engine/Text/Text.h"
#include "GameSettings.h"
#include "RetriedRequests.h"

// Text that holds zlib that holds JSON.
static bool Install(const std::string& body) {
    // Each step runs only when the one before gave something: a body that is no Base64 never
    // reaches Expand, nor Load.
    const std::optional<std::string> packed = Bytes::FromBase64(Text::Trim(body));
    const std::optional<std::string> json = packed ? Bytes::Expand(*packed, Bytes::FromDownloads) : std::nullopt;
    // Stays as it is when unpacking failed; Load gets it to put its own reason there.
    std::string mistake = "it is not packed as it should be";
    if (json && GameData::Load(*json, &mistake)) return true;
    Log::Error("The game's tables can't be read: " + mistake);
    return false;
}

void DownloadGameData::LoadGameData(Callback onSuccess, Callback onFail) {
    if (GameSettings::Instance().Debug().isLocalBlocksParamsEnabled) {
        GameData::Load(Resources::ReadFile(Resources::Find("GameData", ".json")));
        return onSuccess();
    }
    const std::string url =
        ConfigurationValues::GetConfigurationStringByPlatform("PathBlocksParams") + "_" + Device::Version() + ".zip";
    // Holds copies of both callbacks, as the answer can come after LoadGameData has returned.
    const auto take = [onSuccess, onFail](const std::string& body) {
        if (!Install(body)) return onFail();
        Log::Information("The game data is initialized.");
        onSuccess();
    };
    LastingWork::Start(RetriedRequests::RequestGet(
        url, take, [onFail](const std::string&) { onFail(); }, RECCONNECT_REPEATS));
}
