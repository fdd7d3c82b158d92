#pragma once
#include "ConfigurationValues.h"
#include "Engine/Data/Localization.h"
#include "Engine/Maths/Random.h"
#include "GameMode.h"
#include "Messages.h"
#include "ModeController.h"
#include "UserData.h"

// From which level on a mode can be played. The configuration says it.
class ModeRestrictController {
public:
    static int GetMinimumLevelForMode(int mode) {  // 0: from the first
        const std::string key = "MinimumLevel" + std::to_string(mode);
        return ConfigurationValues::HasConfigurationStringByPlatform(key) ? ConfigurationValues::GetConfigIntByPlatform(key) : 0;
    }
    // One of those in which teams meet. Who has the level for none of them hears it, and gets one all the same.
    static int GetRandomBasicOnlineMode() {
        constexpr int basic[] = {int(GameMode::TeamBattle), int(GameMode::CapturePoint)};
        std::vector<int> open;
        for (const int mode : basic)
            if (GetMinimumLevelForMode(mode) <= UserData::Level) open.push_back(mode);
        if (open.empty()) Messages::Show(Localization::Text("1181", std::min(GetMinimumLevelForMode(basic[0]), GetMinimumLevelForMode(basic[1]))), 3);
        return open.empty() ? basic[Random::Between(0, 2)] : open[size_t(Random::Between(0, int(open.size())))];
    }
};
