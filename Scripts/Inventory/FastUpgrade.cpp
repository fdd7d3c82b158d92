/*
 * Picks what the player can make next in a running battle royale match, and makes it. Candidate
 * and Next both walk the blueprints' list and return a pointer into it, or null; Make accepts
 * either and checks again.
 */
#include "FastUpgrade.h"

#include <algorithm>
#include <tuple>

#include "BattleRoyaleController.h"
#include "BlueprintController.h"

using BattleRoyale::Item;

Item* FastUpgrade::Candidate(PrizeType type, int slot) {
    if (!BattleRoyaleController::IsPlayerFighting()) return nullptr;
    Item* next = nullptr;
    for (Item& item : BlueprintController::Instance().MyItemsData())
        if (item.type == type && item.slot == slot && !item.created && (!next || item.rank < next->rank) && item.HaveAllResources()) next = &item;
    return next;
}

Item* FastUpgrade::Next() {
    static constexpr int urgency[] = {1, 4, 0, 2, 3};  // of the weapons' slots: a rifle first, a better tool last
    if (!BattleRoyaleController::IsPlayerFighting()) return nullptr;
    const auto order = [](const Item& item) {
        // Tuples compare from the left: the lower rank wins, then weapons go before armor, then
        // the slot decides. At equal rank a weapon of slot 2 (urgency 0) beats one of slot 0
        // (urgency 1).
        return std::tuple(item.rank, item.type == PrizeType::ARMOR, item.type == PrizeType::ARMOR ? item.slot : urgency[item.slot]);
    };
    Item* next = nullptr;
    for (Item& item : BlueprintController::Instance().MyItemsData())
        if ((!next || order(item) < order(*next)) && item.ReadyForCreate()) next = &item;
    return next;
}

void FastUpgrade::Make(Item* item) {
    if (!item || !BattleRoyaleController::IsPlayerFighting() || !item->ReadyForCreate()) return;
    item->GiveToPlayer(true);
    onMade(*item);
}
