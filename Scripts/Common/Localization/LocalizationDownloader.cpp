/*
 * Chooses where the texts are read from: a local file, a kept download or a new one. Init takes
 * the file name from the configured address and downloads only if no whole file of that name is
 * kept. Each way ends in Finish, which for a download comes only with the answer.
 */
#include "LocalizationDownloader.h"

#include "ConfigurationValues.h"
#include "Engine/Content/Resources.h"
#include "Engine/Data/Bytes.h"
#include "Engine/Data/Csv.h"
#include "Engine/Data/Files.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Log/Log.h"
#include "Engine/Network/Http.h"
#include "GameSettings.h"

static const std::string folder = "Localization/";
static constexpr const char* sumOfFile = "LocalizationSum";

static void Install(std::function<std::string()> source) {
    // The source is set before Forget, so that what is read anew comes from the new one.
    Localization::SetSource(std::move(source));
    Localization::Forget();
}

// The page of a hotel's network is an answer too.
static bool HoldsTexts(const std::string& bytes) {
    const std::vector<std::vector<std::string>> rows = ReadCsv(bytes);
    // Asks for a header with at least two columns, one of them exactly "English", and at least one
    // more row.
    return rows.size() > 1 && rows[0].size() > 1 && std::ranges::count(rows[0], "English");
}
static bool IsWhole(const std::string& bytes) {
    const std::string sum = StoredSettings::Plain().Get(sumOfFile, "");
    // Without a stored sum the look of the file is enough; with one, a single changed byte makes
    // it count as damaged.
    return HoldsTexts(bytes) && (sum.empty() || sum == Bytes::Md5(bytes));
}

void LocalizationDownloader::Init() {
    if (GameSettings::IsLocalLocalizationEnabled) {
        Install([] { return Resources::ReadFile(Resources::Find("LocalLocalization", ".csv")); });  // there may be none
        return Finish(false);
    }
    const std::string url = ConfigurationValues::GetConfigurationString("LocalizationPath");
    // "a/b/texts7.csv" gives "texts7.csv". Without a slash, rfind gives npos, and npos + 1 is 0,
    // so the whole text is the name.
    const std::string name = url.substr(url.rfind('/') + 1);
    // The two dotted names would mean folders, not a file in this one.
    if (name.empty() || name == "." || name == "..") return Finish(false);

    const std::optional<std::string> known = Files::Read(folder + name);
    if (!known || !IsWhole(*known)) return Download(url, folder + name);
    Install([text = *known] { return text; });
    Finish(false);
}

// Where the disk does not take them, the next start downloads them again.
static void Keep(const std::string& file, const std::string& texts) {
    for (const std::string& other : Files::List(folder)) Files::Delete(folder + other);
    // There is one sum for the one file kept. If the file is then cut short, it doesn't match and
    // is downloaded again.
    StoredSettings::Plain().Set(sumOfFile, Bytes::Md5(texts));
    Files::Write(file, texts);
}

void LocalizationDownloader::Download(const std::string& url, const std::string& file) {
    Http::Get(url, [url, file](const HttpRequest& request) {
        if (!request.Succeeded() || !HoldsTexts(request.Body())) {
            Log::Error("LocalizationDownloader : localization download FAILED from url:" + url);
            Localization::SetSource({});
            return Finish(true);
        }
        Keep(file, request.Body());
        Install([text = request.Body()] { return text; });
        Finish(false);
    });
}

void LocalizationDownloader::Finish(bool failed) {
    // Set before Complete, whose handlers may read it.
    isFail = failed;
    Complete();
}
