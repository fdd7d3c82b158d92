/*
 * Answers for one craftable item what the garage and the match need to know, and carries out its
 * upgrades and its making. Prints and level change here or in BlueprintController, which also
 * stores them; costs come from BattleRoyaleResources. Making doesn't ask whether it is allowed, so
 * ReadyForCreate has to be asked before GiveToPlayer spends anything.
 */
#include "BattleRoyaleItem.h"

#include <algorithm>

#include "BattleRoyaleResources.h"
#include "BlueprintController.h"
#include "ConfigurationValues.h"
#include "Deeds.h"
#include "Engine/Maths/Numbers.h"
#include "GameDataValues.h"
#include "PrizeType.h"
#include "RunningMatch.h"
#include "UserWeaponExt.h"

using BattleRoyale::Item;

// --- In the garage

bool Item::isUnlocked() const { return (created && RunningMatch::IsOn()) || prints > 0 || level > 0; }
// The table has one strength value for each level, so the length of that list is the highest
// level.
int Item::UpgradeLevelCount() const {
    const char* const strength = type == PrizeType::ARMOR ? "AP" : "Damage";
    return int(GameDataValues::GameDataGetStringArray(name, strength).size());
}
int Item::PrintsFor(int level) {
    return ConfigurationValues::GetConfigIntByPlatform("BR_UpgradePrints" + std::to_string(level));
}
// Level 0 counts as 1, since the first print already brings level 1. At level 2 of 4 it is
// PrintsFor(2) + PrintsFor(3). Prints he already holds are not taken off.
int Item::MaxPrints() const {
    int sum = 0;
    for (int from = std::max(level, 1); from < UpgradeLevelCount(); from++) sum += PrintsFor(from);
    return sum;
}

void Item::GetOnePrint() { BlueprintController::Instance().ApplyReward({this}); }
bool Item::Upgrade() {
    if (!MayUpgrade() || !BlueprintController::Copy.MayWrite()) return false;
    // Must come before level++, because the price depends on the level.
    prints -= NextUpgradePrintsCount();
    level++;
    BlueprintController::Instance().SaveData();
    Deeds::Tell(Deeds::Upgraded{name, level});
    return true;
}

int Item::Power(int more) const {
    const int line = std::max(level - 1 + more, 0);
    if (type == PrizeType::ARMOR) return ToWhole(GameDataValues::GameDataGetProperty(name, "AP", line));
    constexpr int heavy = 4;  // flamethrowers and launchers: counted at half of their rate
    return UserWeaponExt::GetDamagePerSecondForShop(name, line, slot == heavy ? 2 : 1);
}

// --- In a match

bool Item::IsBetterCreated() const {
    const auto isBetter = [this](const Item& other) { return other.created && IsOfSlot(other) && other.rank > rank; };
    return std::ranges::any_of(BlueprintController::Instance().MyItemsData(), isBetter);
}
bool Item::isDeprecated() const { return RunningMatch::IsOn() && IsBetterCreated(); }

// What costs nothing can't be crafted, only found.
bool Item::ComesNext() const {
    if (BattleRoyaleResources::CostOf(name) == BattleRoyaleResources::Amounts{} || IsBetterCreated()) return false;
    const Item* const below = rank > 0 ? BlueprintController::Instance().GetItem(type, slot, rank - 1) : nullptr;
    return rank == 0 || (below && below->created);
}
bool Item::HaveAllResources() const {
    return ComesNext() && BattleRoyaleResources::Instance().EnoughRes(BattleRoyaleResources::CostOf(name));
}

void Item::GiveToPlayer(bool consumeResources) {
    // Set first, because spending calls onChanged, and whoever listens to that reads this flag.
    created = true;
    if (consumeResources) BattleRoyaleResources::Instance().SpendingRes(BattleRoyaleResources::CostOf(name));
    BlueprintController::onGiven(*this);
    BlueprintController::onChanged();
    if (consumeResources) Deeds::Tell(Deeds::Crafted{name});  // else he has found it
}
