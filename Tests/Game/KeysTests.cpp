#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

#include "ConfigLoader.h"
#include "Engine/Content/Resources.h"
#include "Engine/Data/Csv.h"

// Every key that code asks for by its full name.
static std::set<std::string> AskedFor(const std::string& calls, const std::string& ending = "") {
    std::set<std::string> keys;
    const std::regex asking("\\b(?:" + calls + ")\\(\"([^\"]+)\"[,)]");
    for (const auto& file : std::filesystem::recursive_directory_iterator(std::filesystem::path(ASSETS).parent_path() / "Scripts")) {
        if (!file.is_regular_file()) continue;
        const std::string code = Resources::ReadFile(file.path());
        for (std::sregex_iterator found(code.begin(), code.end(), asking); found != std::sregex_iterator(); ++found) keys.insert((*found)[1].str() + ending);
    }
    return keys;
}

TEST(Keys, ThatCodeAsksForAreInTheConfiguration) {
    ConfigLoader::Table there;
    ASSERT_TRUE(ConfigLoader::CreateTable(Resources::ReadFile(Resources::Find("Services/config", ".xml")), there));
    std::set<std::string> asked = AskedFor("GetConfigurationStringByPlatform|GetConfigIntByPlatform|GetConfigBool|GetConfigFloat|GetConfigDouble", "Android");
    asked.merge(AskedFor("GetConfigurationString|GetConfigInt"));
    ASSERT_GT(asked.size(), 10u);
    for (const std::string& key : asked) EXPECT_TRUE(there.contains(key)) << key;
}

TEST(Keys, ThatCodeAsksForHaveTexts) {
    std::set<std::string> there;
    for (const std::string& path : Resources::All("Texts", ".csv"))
        for (const auto& row : ReadCsv(Resources::ReadFile(Resources::Find(path, ".csv")))) there.insert(row[0]);
    const std::set<std::string> asked = AskedFor("Localization::Text");
    ASSERT_GT(asked.size(), 1u);
    for (const std::string& key : asked) EXPECT_TRUE(there.contains(key)) << key;
}
