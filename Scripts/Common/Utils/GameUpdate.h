#pragma once
#include "ConfigurationValues.h"
#include "GameSettings.h"
#include "Utils.h"

// The button that leads to the game in its store.
class GameUpdate : public Component {
public:
    void OpenStore() {
        const std::string link = ConfigurationValues::GetConfigurationStringByPlatform("ShopLink");
        Utils::OpenURL(link.empty() ? GameSettings::Instance().Hosts().store : link);
    }

private:
    DESCRIBE(GameUpdate, (Component), (OpenStore))
};
