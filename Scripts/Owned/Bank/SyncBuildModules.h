#pragma once
#include "Dal/DAL/Api/MapCraftAPI.h"
#include "ServerAmount.h"

// What blocks of the map builder are bought with.
struct SyncBuildModules : ServerAmount<SyncBuildModules> {
    static constexpr DAL::Routes Server = DAL::Legacy::MapCraftAPI::Modules;
    static auto Ask() { return DAL::Legacy::MapCraftAPI::GetModules(); }
    static void Send(int amount) { DAL::Legacy::MapCraftAPI::SetModules(amount); }
};
