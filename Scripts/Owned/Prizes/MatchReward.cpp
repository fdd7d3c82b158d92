/*
 * Books the experience and coins of a match and works out what a multiplied reward adds to them.
 */
#include "MatchReward.h"

#include <cmath>

#include "AddToPlayer.h"
#include "Currency.h"
#include "PanelUserCurrency.h"

void MatchReward::Give() const {
    // Read before anything is given, so that only coins that reached the balance are shown, not
    // those set aside for later.
    const int before = Currency::Coins->GetUserBalance();
    if (Experience > 0) AddToPlayer::AddScore(Experience);
    if (Coins > 0 && AddToPlayer::AddCoins(Coins))
        LogCurrency::Write(Coins, CurrencyLogCategory::BATTLE_REWARD, *Currency::Coins);
    // The garage shows how they come into the purse.
    PanelUserCurrency::CoinsToShow += Currency::Coins->GetUserBalance() - before;
}

MatchReward MatchReward::ExtraFor(float factor) const {
    const auto extra = [factor](int amount) {
        // 15 at a factor of 1.5 makes 22.5, raised to 23, so 8 are extra. A factor below 1 gives
        // 0, never less.
        const int raised = ToWhole(std::ceil(factor * float(amount)));
        return std::max(0, raised - amount);
    };
    return {extra(Experience), extra(Coins)};
}
