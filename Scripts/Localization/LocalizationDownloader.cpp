/*
 * Gives the localization its table of texts: the built-in one if the settings ask for it, else a
 * file kept on disk, else a download. Each way ends in Finish, which sets isFail before Complete,
 * so whoever waits goes on after a failure too and can tell it apart.
 */
#include "LocalizationDownloader.h"

#include "DateManager.h"
#include "Engine/Content/Resources.h"
#include "Engine/Data/Csv.h"
#include "Engine/Data/Files.h"
#include "Engine/Data/Localization.h"
#include "Engine/Network/Http.h"
#include "GameSettings.h"
#include "PropManager.h"

static const std::string folder = "Localization/";

static void Install(std::function<std::string()> source) {
    Localization::SetSource(std::move(source));
    Localization::Forget();
}
static void InstallFile(const std::string& file) {
    Install([file] { return Files::Read(file).value_or(""); });
}

// The page of a hotel's network is an answer too.
static bool HoldsTexts(const std::string& bytes) {
    // A table has a header of two columns or more, one of them English, and at least one row below
    // it.
    const std::vector<std::vector<std::string>> rows = ReadCsv(bytes);
    return rows.size() > 1 && rows[0].size() > 1 && std::ranges::count(rows[0], "English");
}

void LocalizationDownloader::Init() {
    if (GameSettings::IsLocalLocalizationEnabled) {
        Install([] { return Resources::ReadFile(Resources::Find("LocalLocalization", ".csv")); });
        return Finish(false);
    }
    const std::string url = PropManager::GetConfigurationString("LocalizationPath");
    // The name decides whether a kept file is still good: a new name in the configuration leads to
    // a new download. Without a slash rfind gives npos, and npos + 1 is 0, so the whole text is
    // the name.
    const std::string name = url.substr(url.rfind('/') + 1);
    if (name.empty() || name == "." || name == "..") return Finish(false);

    const std::string file = folder + name;
    if (!Files::Exists(file)) return Download(url, file);
    InstallFile(file);
    Finish(false);
}

void LocalizationDownloader::Download(const std::string& url, const std::string& file) {
    Http::Get(url, [url, file](const HttpRequest& request) {
        if (!request.Succeeded() || !HoldsTexts(request.Body()) || !Files::Write(file, request.Body())) {
            Log::Error("LocalizationDownloader : localization download FAILED from url:" + url);
            Localization::SetSource({});
            return Finish(true);
        }
        // Older files go only after the new one is written.
        for (const std::string& other : Files::List(folder))
            if (folder + other != file) Files::Delete(folder + other);
        InstallFile(file);
        Finish(false);
    });
}

void LocalizationDownloader::Finish(bool failed) {
    isFail = failed;
    Complete();
}
