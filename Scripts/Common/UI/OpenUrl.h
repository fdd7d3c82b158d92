#pragma once
#include "ConfigurationValues.h"
#include "Engine/Engine.h"
#include "Utils.h"

// Opens the web page whose address stands in the configuration. One in
// the player's language has that behind its key: "WebPageLinkRussian".
class OpenUrl : public Component {
public:
    std::string jelasticKey;

    static std::string AddressOf(const std::string& key) {
        const auto language = ConfigurationValues::GetMyLanguage();
        const std::string ofLanguage = key + PrintMember(int64_t(language), MembersOf(language));
        return ConfigurationValues::GetConfigurationString(ofLanguage, {}, key);
    }
    static void Open(const std::string& key) { Utils::OpenURL(AddressOf(key)); }
    void DoOpenJelasticUrl() { Open(jelasticKey); }

private:
    DESCRIBE(OpenUrl, (Component), (jelasticKey, DoOpenJelasticUrl))
};
