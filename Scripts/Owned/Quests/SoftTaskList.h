#pragma once
#include <functional>
#include <memory>

#include "Engine/Time/RunState.h"
#include "SocialServicesConnection.h"
#include "SoftTask.h"

namespace SoftTasks {
    // All quests that there are, but for those of the marathon, which the configuration lists.
    class SoftTaskList {
    public:
        using Tasks = std::vector<std::shared_ptr<SoftTask>>;

        static Tasks GetAllMainTasks();  // in their order, without those that the player has nothing to do for
        // Of all four tiers; none when the configuration doesn't say where these begin.
        static Tasks GetAllDailyTasks();
        static Tasks GetAllDailyBlockTasks();  // one after another

        static int ByTier(int tier, int first, int second, int third, int forth);  // from 0

        // To the game service.
        static inline std::function<bool()> isSignedIn = &SocialServicesConnection::isInstanceConnected;
        BEGINS_ANEW(isSignedIn)

        // Our pages for players, and our other game in its stores.
        static std::string URL_VK();
        static std::string URL_FACEBOOK();
        static std::string URL_TRV_ANDROID();
        static std::string URL_TRV_IOS();
    };
}
