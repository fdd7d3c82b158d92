#include "FastUpgrade.h"

#include <algorithm>
#include <tuple>

#include "BattleRoyaleController.h"
#include "BlueprintController.h"
#include "PrizeType.h"

using BattleRoyale::Item;

Item* FastUpgrade::Candidate(PrizeType type, int slot) {
    if (!BattleRoyaleController::IsPlayerFighting()) return nullptr;
    Item* next = nullptr;
    for (Item& item : BlueprintController::Instance().MyItemsData())
        if (item.type == type && item.slot == slot && !item.created && (!next || item.rank < next->rank) && item.HaveAllResources()) next = &item;
    return next;
}

Item* FastUpgrade::Next(std::optional<PrizeType> only) {
    static constexpr int weapons[] = {1, 4, 0, 2, 3}, armor[] = {2, 0, 3, 1};  // the turn of each slot: a rifle first, a better tool last; the body first
    if (!BattleRoyaleController::IsPlayerFighting()) return nullptr;
    const auto order = [](const Item& item) {
        const bool isArmor = item.type == PrizeType::ARMOR;
        return std::tuple(item.rank, isArmor, (isArmor ? armor : weapons)[item.slot]);
    };
    Item* next = nullptr;
    for (Item& item : BlueprintController::Instance().MyItemsData())
        if ((!only || item.type == *only) && (!next || order(item) < order(*next)) && item.ReadyForCreate()) next = &item;
    return next;
}

void FastUpgrade::Make(Item* item) {
    if (!item || !BattleRoyaleController::IsPlayerFighting() || !item->ReadyForCreate()) return;
    item->GiveToPlayer(true);
    onMade(*item);
}
