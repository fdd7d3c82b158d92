/*
 * Holds the player's materials as one number for each ResType, and reads from the tables what a
 * box contains and an item costs. Gains and spending work out a whole new array and pass it to
 * Change, which stores it before it tells the listeners.
 */
#include "BattleRoyaleResources.h"

#include <algorithm>

#include "Engine/Data/GameData.h"

void BattleRoyaleResources::Change(const Amounts& resources) {
    _resources = resources;
    onChanged();
}
void BattleRoyaleResources::Gain(const Amounts& gain) {
    Amounts sum = _resources;
    for (size_t i = 0; i < sum.size(); i++) sum[i] += gain[i];
    Change(sum);
    onGained(gain);
}

// The list comes from another game.
void BattleRoyaleResources::AddResPickup(const std::vector<int>& amounts) {
    constexpr int most = 9999;
    Amounts gain{};
    // Entries beyond the known types are ignored, and missing ones stay 0. An amount of -5 becomes
    // 0, and 12000 becomes 9999.
    for (size_t i = 0; i < std::min(gain.size(), amounts.size()); i++) gain[i] = std::clamp(amounts[i], 0, most);
    Gain(gain);
}

bool BattleRoyaleResources::EnoughRes(const Amounts& cost) const {
    return std::ranges::equal(_resources, cost, std::greater_equal());
}
// Doesn't check the cost, which could bring an amount below 0: ask EnoughRes first.
void BattleRoyaleResources::SpendingRes(const Amounts& cost) {
    Amounts rest = _resources;
    for (size_t i = 0; i < rest.size(); i++) rest[i] -= cost[i];
    Change(rest);
}

BattleRoyaleResources::Amounts BattleRoyaleResources::ContentsOf(const std::string& box) {
    Amounts contents{};
    for (const auto& [name, type] : MembersOf(ResType())) contents[size_t(type)] = GameData::Whole(box, name);
    return contents;
}
BattleRoyaleResources::Amounts BattleRoyaleResources::CostOf(const std::string& item) {
    Amounts cost{};
    // The columns count from 1, in the order of ResType: res1 is STEEL.
    for (size_t i = 0; i < cost.size(); i++) cost[i] = GameData::Whole(item, "res" + std::to_string(i + 1));
    return cost;
}
