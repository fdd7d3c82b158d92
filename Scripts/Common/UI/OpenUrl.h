#pragma once
#include "ConfigurationValues.h"
#include "Engine/Engine.h"
#include "Utils.h"

// Opens the web page whose address stands in the configuration.
class OpenUrl : public Component {
public:
    std::string jelasticKey;

    void DoOpenJelasticUrl() { Utils::OpenURL(ConfigurationValues::GetConfigurationString(jelasticKey)); }

private:
    DESCRIBE(OpenUrl, (Component), (jelasticKey, DoOpenJelasticUrl))
};
