#pragma once
#include "Calls.h"
#include "Dal/Marrow/Legacy/Inventory.h"

namespace DAL::Legacy {
    class UpgradesAPI {
    public:
        using UpgradeInfo = Marrow::Legacy::Upgrades::UpgradeInfo;

        static auto SetGroup(const std::vector<UpgradeInfo>& items) { return SendListLater("api/Legacy/Upgrades/Set/Group", items); }
        static auto SetAlone(const UpgradeInfo& info) { return SendValue("api/Legacy/Upgrades/Set/Alone", info); }
        static auto GetAll() { return GetList<UpgradeInfo>("api/Legacy/Upgrades/Get/All"); }
        static constexpr Routes Points{"api/Legacy/Upgrades/Get/Points", "api/Legacy/Upgrades/Set/Points"};
        static auto SetPoints(int amount) { return SendFieldsLater(Points.set, {{"amount", Number(amount)}}, Param::UserId); }
        static auto GetPoints() { return GetValue<int32_t>(Points.get); }
    };
}
