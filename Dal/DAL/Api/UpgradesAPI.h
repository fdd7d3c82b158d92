/*
 * Declares the calls for upgrades and for their points.
 */
#pragma once
#include "Dal/Marrow/Legacy/Inventory.h"
#include "Replies.h"

namespace DAL::Legacy {
    class UpgradesAPI {
    public:
        using UpgradeInfo = Marrow::Legacy::Upgrades::UpgradeInfo;

        static Reply<Response> SetGroup(const std::vector<UpgradeInfo>& items);
        static Reply<Response> SetAlone(const UpgradeInfo& info);
        static Reply<ListItemResponse<UpgradeInfo>> GetAll();
        /* The points have addresses of their own, so whoever changes upgrades and points together
           must make two calls. */
        static constexpr Routes Points{"api/Legacy/Upgrades/Get/Points", "api/Legacy/Upgrades/Set/Points"};
        static Reply<Response> SetPoints(int amount);
        static Reply<AloneValueResponse<int32_t>> GetPoints();
    };
}
