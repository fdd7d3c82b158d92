/*
 * Pays for new levels and shows the sum. ShowLevelInfo adds up the rewards, books them through
 * Give and fills the labels; what was really booked stays in two fields. ShowClosingAnimation
 * announces those amounts later, so it has to follow ShowLevelInfo.
 */
#include "LevelUpWindowController.h"

#include "Dal/DAL/Api/UserAPI.h"
#include "Events.h"
#include "InterfaceSoundController.h"
#include "LevelController.h"
#include "Price.h"

void LevelUpWindowController::OnCreated() {
    for (const Ref<Button>& button : _closeWindowsButtons) button->onClick.Add({this, [this] { OnClosed(); }});
    _opened->onLeave.Add({this, [this] { OnClosed(); }});
}

void LevelUpWindowController::ShowLevelInfo(int lastPaid, int level) {
    int coins = 0, energy = 0;
    // The last paid level is left out: lastPaid 3 and level 5 add the rewards of 4 and 5.
    for (int one = lastPaid + 1; one <= level; one++) {
        coins += LevelController::GetRewardCoinsByLevel(one);
        energy += LevelController::GetRewardGemsByLevel(one);
    }
    SetLevelBonusToPlayer(coins, energy);
    DAL::Legacy::UserAPI::SetLevel(uint8_t(level));
    _levelText->SetText(std::to_string(level));
    _coinsPlusText->SetText("+" + std::to_string(coins));
    _energyPlusText->SetText("+" + std::to_string(energy));
    _energyBlock->SetActive(energy);  // without it the coins stand in the middle
    _opened->Show(lastPaid, level);
    InterfaceSoundController::PlaySound(_showSound);
}

// What doesn't fit into a balance is lost.
static int Give(const Currency& currency, int amount) {
    // With 50 to give and room for 30, 30 are booked and logged. If the balance refuses the
    // change, nothing is logged and 0 is returned, so the closing doesn't announce coins that
    // never came.
    const int fitting = std::min(amount, currency.Room());
    if (!fitting || !currency.SetUserBalance(currency.GetUserBalance() + fitting)) return 0;
    LogCurrency::Write(fitting, CurrencyLogCategory::LEVEL_REACH, currency);
    return fitting;
}
void LevelUpWindowController::SetLevelBonusToPlayer(int coins, int energy) {
    _appendCoinsCount = Give(*Currency::Coins, coins);
    _appendEnergyCount = Give(*Currency::Energy, energy);
}

void LevelUpWindowController::ShowClosingAnimation() {
    Events::ChangeCurrencyEvent(Price::GetPrice(_appendCoinsCount, Currency::Coins));
    Events::ChangeCurrencyEvent(Price::GetPrice(_appendEnergyCount, Currency::Energy));
    InterfaceSoundController::PlaySound(_hideSound);
}
