#pragma once
#include "ConfigurationValues.h"
#include "Engine/Data/Localization.h"
#include "Engine/Maths/Random.h"
#include "GameMode.h"
#include "Messages.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "UserData.h"

// From which level on a mode can be played. The configuration says it.
class ModeRestrictController {
public:
    static int GetMinimumLevelForMode(int mode) {  // 0: from the first
        const std::string key = "MinimumLevel" + std::to_string(mode);
        if (!ConfigurationValues::HasConfigurationStringByPlatform(key)) return 0;
        return ConfigurationValues::GetConfigIntByPlatform(key);
    }
    static bool IsModeAvailable(int mode) { return UserData::Level >= GetMinimumLevelForMode(mode); }
    static int GetMinimumLevelForMode(const std::vector<int>& modes) {  // the lowest
        int lowest = 20;
        for (const int mode : modes) lowest = std::min(lowest, GetMinimumLevelForMode(mode));
        return lowest;
    }
    // One of these. Who has the level for none of them hears it, and gets one in which teams meet.
    static int GetRandomAvailableMode(const std::vector<int>& modes) {
        std::vector<int> open = modes;
        std::erase_if(open, [](int mode) { return !IsModeAvailable(mode); });
        if (open.empty()) {
            Messages::Show(Localization::Text("1181", GetMinimumLevelForMode(modes)), 3);
            open = BasicOnlineModes();
        }
        return open[size_t(Random::Between(0, int(open.size())))];
    }
    static int GetRandomBasicOnlineMode() { return GetRandomAvailableMode(BasicOnlineModes()); }

private:
    // Teams meet there. Where nobody can play yet, chance leads nobody.
    static std::vector<int> BasicOnlineModes() {
        std::vector<int> basic{int(GameMode::TeamBattle), int(GameMode::CapturePoint)};
        std::erase_if(basic, [](int mode) { return !ModeRules::Of(mode).match; });
        return basic;
    }
};
