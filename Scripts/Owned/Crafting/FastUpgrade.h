#pragma once
#include <optional>

#include "BattleRoyaleItem.h"
#include "Engine/Events/HandlerList.h"

// What the player can make in the middle of a fight with one press,
// out of what he has gathered: for each slot its next better item.
class FastUpgrade {
public:
    static inline HandlerList<const BattleRoyale::Item&> onMade;

    static bool IsPossible();  // he is on the island, and fights
    // That the player can pay for, though it may still lack its blueprint. None outside of a battle royale.
    static BattleRoyale::Item* Candidate(PrizeType type, int slot);
    // Of all that the player can make: what fills a slot before what makes one
    // better, weapons before armor. Whoever bleeds needs armor first.
    static BattleRoyale::Item* Next(std::optional<PrizeType> only = {});
    static bool TakesMaterials();                       // with more of them there would be something to make
    static bool Heals(const BattleRoyale::Item& item);  // a new piece of armor makes him whole
    static void Make(BattleRoyale::Item* item);
};
