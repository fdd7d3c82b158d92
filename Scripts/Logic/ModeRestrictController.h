#pragma once
#include "PropManager.h"

// From which level on a mode can be played. The configuration says it.
class ModeRestrictController {
public:
    static int GetMinimumLevelForMode(int mode) {  // 0: from the first
        const std::string key = "MinimumLevel" + std::to_string(mode);
        return PropManager::HasConfigurationStringByPlatform(key) ? PropManager::GetConfigIntByPlatform(key) : 0;
    }
};
