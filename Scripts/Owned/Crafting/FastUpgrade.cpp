/*
 * Chooses which item the player should craft next from BlueprintController's list, and crafts it.
 * Nothing is remembered between calls: Candidate and Next walk the whole list anew and hand out a
 * pointer into it, or null. Make tests readiness once more before it gives the item and then tells
 * the listeners of onMade.
 */
#include "FastUpgrade.h"

#include <algorithm>
#include <tuple>

#include "BlueprintController.h"
#include "Life.h"
#include "PrizeType.h"
#include "RunningMatch.h"

using BattleRoyale::Item;

bool FastUpgrade::IsPossible() { return RunningMatch::Now && RunningMatch::Now->MayCraft(); }

Item* FastUpgrade::Candidate(PrizeType type, int slot) {
    if (!IsPossible()) return nullptr;
    Item* next = nullptr;
    for (Item& item : BlueprintController::Instance().MyItemsData()) {
        if (item.type != type || item.slot != slot || item.created) continue;
        if ((!next || item.rank < next->rank) && item.HaveAllResources()) next = &item;
    }
    return next;
}

Item* FastUpgrade::Next(std::optional<PrizeType> only) {
    // When it is the turn of each slot: a rifle comes first, a better tool last.
    static constexpr int weapons[] = {1, 4, 0, 2, 3};
    // The item's slot is the index here, so armor needs slots 0 to 3 and all other types 0 to 4.
    static constexpr int armor[] = {2, 0, 3, 1};  // the body first
    constexpr float bleeding = 0.5f;              // of his health
    if (!IsPossible()) return nullptr;
    const bool bleeds = Life::Mine().HealthLeft() < bleeding;
    // The smaller tuple wins, its first difference deciding. In good health armor of rank 0 goes
    // before a weapon of rank 1; below half health armor of rank 1 goes before a weapon of rank 0,
    // since false sorts before true.
    const auto order = [bleeds](const Item& item) {
        const bool isArmor = item.type == PrizeType::ARMOR;
        return std::tuple(bleeds && !isArmor, item.rank, isArmor, (isArmor ? armor : weapons)[item.slot]);
    };
    Item* next = nullptr;
    for (Item& item : BlueprintController::Instance().MyItemsData()) {
        if (only && item.type != *only) continue;
        if ((!next || order(item) < order(*next)) && item.ReadyForCreate()) next = &item;
    }
    return next;
}

bool FastUpgrade::TakesMaterials() {
    const auto waits = [](const Item& item) { return !item.created && item.isUnlocked() && item.ComesNext(); };
    return std::ranges::any_of(BlueprintController::Instance().MyItemsData(), waits);
}

bool FastUpgrade::Heals(const Item& item) { return item.type == PrizeType::ARMOR && Life::Mine().HealthLeft() < 1; }

void FastUpgrade::Make(Item* item) {
    // Null is accepted, so the result of Next or Candidate can be passed on untested.
    if (!item || !IsPossible() || !item->ReadyForCreate()) return;
    item->GiveToPlayer(true);
    onMade(*item);
}
