#include "BattleRoyaleItem.h"

#include <algorithm>

#include "AddToPlayer.h"
#include "Ammo.h"
#include "BattleRoyaleResources.h"
#include "BlueprintController.h"
#include "ConfigurationValues.h"
#include "Deeds.h"
#include "Engine/Data/GameData.h"
#include "Engine/Maths/Numbers.h"
#include "GameDataValues.h"
#include "PrizeType.h"
#include "RunningMatch.h"
#include "WeaponData.h"

using BattleRoyale::Item;

// --- In the garage

bool Item::isUnlocked() const { return (created && RunningMatch::IsOn()) || prints > 0 || level > 0; }
int Item::UpgradeLevelCount() const { return int(GameDataValues::GameDataGetStringArray(name, type == PrizeType::ARMOR ? "AP" : "Damage").size()); }
int Item::PrintsFor(int level) { return ConfigurationValues::GetConfigIntByPlatform("BR_UpgradePrints" + std::to_string(level)); }
int Item::MaxPrints() const {
    int sum = 0;
    for (int from = std::max(level, 1); from < UpgradeLevelCount(); from++) sum += PrintsFor(from);
    return sum;
}

void Item::GetOnePrint() { BlueprintController::Instance().ApplyReward({this}); }
bool Item::Upgrade() {
    if (!MayUpgrade() || !BlueprintController::Copy.MayWrite()) return false;
    prints -= NextUpgradePrintsCount();
    level++;
    BlueprintController::Instance().SaveData();
    Deeds::Tell(Deeds::Upgraded{name, level});
    return true;
}

// --- In a match

bool Item::IsBetterCreated() const {
    return std::ranges::any_of(
        BlueprintController::Instance().MyItemsData(), [this](const Item& other) { return other.created && IsOfSlot(other) && other.rank > rank; });
}
bool Item::isDeprecated() const { return RunningMatch::IsOn() && IsBetterCreated(); }

// What costs nothing can't be crafted, only found.
bool Item::HaveAllResources() const {
    const BattleRoyaleResources::Amounts cost = BattleRoyaleResources::CostOf(name);
    if (cost == BattleRoyaleResources::Amounts{} || IsBetterCreated()) return false;
    const Item* const below = rank > 0 ? BlueprintController::Instance().GetItem(type, slot, rank - 1) : nullptr;
    return (rank == 0 || (below && below->created)) && BattleRoyaleResources::Instance().EnoughRes(cost);
}

// What takes the place of another weapon of its kind never has fewer rounds than that. Fuel is no rocket.
static int RoundsFor(const Item& item) {
    const int usual = ToWhole(GameDataValues::GameDataGetProperty(item.name, "AmmoAtStart", 1));
    const std::string& before = WeaponData::Instance().currentWeapons[size_t(item.slot)];
    const Item* const crafted = BlueprintController::Instance().Find(before);
    const bool isOfOneKind = GameData::Text(before, "kind") == GameData::Text(item.name, "kind");
    if (!crafted || !crafted->created || !isOfOneKind || !Ammo::clipCounts.contains(before)) return usual;
    return std::max(usual, Ammo::clipCounts[before] + Ammo::ammoCounts[before]);
}

void Item::GiveToPlayer(bool consumeResources) {
    const int rounds = type == PrizeType::GUN ? RoundsFor(*this) : 0;
    created = true;
    if (consumeResources) BattleRoyaleResources::Instance().SpendingRes(BattleRoyaleResources::CostOf(name));
    if (type == PrizeType::ARMOR) AddToPlayer::GiveArmorInBattle(name);
    else AddToPlayer::GiveGunInBattle(name, rounds);
    BlueprintController::onChanged();
    if (consumeResources) Deeds::Tell(Deeds::Crafted{name});  // else he has found it
}
