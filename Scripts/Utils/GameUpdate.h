#pragma once
#include "PropManager.h"
#include "Utils.h"

// The button that leads to the game in its store.
class GameUpdate : public Component {
public:
    void OpenStore() { Utils::OpenURL(PropManager::GetConfigurationStringByPlatform("ShopLink")); }

private:
    DESCRIBE(GameUpdate, (Component), (OpenStore))
};
