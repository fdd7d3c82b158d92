#include "FinishPanelRewards.h"

void FinishPanelRewards::SetValues(const MatchReward& reward, const Sound* notes) {
    const bool isAnything = reward.Coins || reward.Experience;
    _numbers->SetActive(isAnything);
    _nothing->SetActive(!isAnything);
    Add(reward, notes ? notes->Length() : 0);
}
void FinishPanelRewards::AnimateCurrentBlock(const MatchReward& extra) { Add(extra, 0); }

void FinishPanelRewards::Add(const MatchReward& more, float quiet) {
    _coins->StartAnimation(more.Coins);
    _experience->StartAnimation(more.Experience);
    Start(Pay(more.Coins, quiet));
}

// Who looks away finds all in the purse.
void FinishPanelRewards::OnDeactivated() {
    _onTheirWay = 0;
    if (_purse && Destruction::Cause() == DestructionCause::Play) ShowPurse();
}
void FinishPanelRewards::ShowPurse() { _purse->UpdateValue(Currency::Coins->GetUserBalance() - _onTheirWay); }

// Without a network they come later; then the purse stays as it is.
// What an advertisement adds may set out before the others have arrived.
Routine FinishPanelRewards::Pay(int coins, float quiet) {
    const int given = std::min(coins, PanelUserCurrency::CoinsToShow - _onTheirWay);
    _onTheirWay += given;
    ShowPurse();
    if (!coins) co_return;
    co_await RealSeconds(std::max(_coins->time, quiet - FlyingCoins::Way));
    _flight->left = _flight->bottom = {_coin, 0.5f, 0};
    _flight->Fly(coins);
    co_await RealSeconds(FlyingCoins::Way);
    Sounds::Play(_coinsSound);
    _onTheirWay -= given;
    ShowPurse();
    _purse->ChangeCurrency(given);
    PanelUserCurrency::CoinsToShow -= given;
}
