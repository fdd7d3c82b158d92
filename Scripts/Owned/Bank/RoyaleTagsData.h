/*
 * Ties the battle royale's tags to the server: ServerAmount finds here the route, the request and
 * the sending.
 */
#pragma once
#include "Dal/DAL/Api/BattleRoyaleAPI.h"
#include "ServerAmount.h"

// The money of the battle royale.
struct RoyaleTagsData : ServerAmount<RoyaleTagsData> {
    static constexpr DAL::Routes Server = DAL::Legacy::BattleRoyaleAPI::Tags;
    static auto Ask() { return DAL::Legacy::BattleRoyaleAPI::GetTags(); }
    static void Send(int amount) { DAL::Legacy::BattleRoyaleAPI::SetTags(amount); }
};
