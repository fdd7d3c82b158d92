/*
 * Ties the upgrade points to the server: ServerAmount finds here the route, the request and the
 * sending.
 */
#pragma once
#include "Dal/DAL/Api/UpgradesAPI.h"
#include "ServerAmount.h"

// Points that upgrades are paid with.
struct UpgradePointsData : ServerAmount<UpgradePointsData> {
    static constexpr DAL::Routes Server = DAL::Legacy::UpgradesAPI::Points;
    static auto Ask() { return DAL::Legacy::UpgradesAPI::GetPoints(); }
    static void Send(int amount) { DAL::Legacy::UpgradesAPI::SetPoints(amount); }
};
