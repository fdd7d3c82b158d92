#pragma once
#include "ConfigurationValues.h"
#include "Dal/DAL/Settings.h"
#include "DebugKD.h"
#include "Utils.h"

// The page of tasks that others pay for. What the player has
// earned there comes with his next start: see OfferwallPrizes.
class TallyPointsHelper {
public:
    static void Open() {
        constexpr int usual = 1000;  // our number there
        DebugKD::Log("Open OfferWall", true, 2);
        const int number = ConfigurationValues::GetConfigInt("TallyPointId", usual);
        Utils::OpenURL(ConfigurationValues::GetConfigurationString("OfferWallLink") + "/offers/" +
            std::to_string(number) + "/" + std::to_string(DAL::Settings::UserId()));
    }
};
