#include "QBRgarageManager.h"

#include "Dal/DAL/Settings.h"
#include "InterfaceSoundController.h"
#include "MainScreenController.h"
#include "ShopPurchaseManager.h"
#include "UserData.h"
#include "UserEmotions.h"

// A garage that is only looked at has no player.
static bool IsSomebodyThere() { return DAL::Settings::HasWebHost(); }

void QBRgarageManager::OnCreated() {
    Instance = this;
    if (!IsSomebodyThere()) return;
    UserData::Profile.WhenLoaded(&GiveFirstStock);
    UserEmotions::Copy.WhenLoaded([] { UserEmotions::Instance().AddEmotion("Emotion3"); });
}

// Whoever has fought or bought something has spent his. Refused without a network: then he gets it on his next visit.
void QBRgarageManager::GiveFirstStock() {
    const bool hasNothing = !Currency::Coins->GetUserBalance() && !Currency::Energy->GetUserBalance();
    const bool hasBought = ShopPurchaseManager::GetSpended(CurrencyType::COINS) > 0;
    if (!hasNothing || hasBought || UserData::Score || StoredSettings::Account().Get("BRtimes", 0)) return;
    Currency::Coins->SetUserBalance(50);
    Currency::Energy->SetUserBalance(10);
    Events::RefreshCurrency();
}

// On a friend's machine he has a new account, without one.
bool QBRgarageManager::IsNameMissing() {
    return IsSomebodyThere() && (!IsNameEntered() || (UserData::Profile.MayWrite() && UserData::Name.empty()));
}

void QBRgarageManager::OnFirstRun() {
    if (IsNameMissing()) ShowNameWindow();
    if (CoinsToVisualAdd || EnergyToVisualAdd) ShowUserCurrencyEffect();
}

// It steps aside for whatever else is asked.
void QBRgarageManager::OnFrame() {
    if (_isNameAsked) enterNameObject->SetActive(!PopupWindowsController::AnyPopupOpened());
}

void QBRgarageManager::ShowOnly(const Ref<SceneObject>& shown) {
    for (const Ref<SceneObject>& one : {enterNameObject, mainMenu}) one->SetActive(one == shown);
}
void QBRgarageManager::ShowNameWindow() {
    _isNameAsked = true;
    ShowOnly(enterNameObject);
}
void QBRgarageManager::NameEntered() {
    _isNameAsked = false;
    SetNameEntered(true);
    ShowOnly(mainMenu);
    onNameEntered();
}

Routine QBRgarageManager::ShowEarned() {
    co_await Until([] { return PanelUserCurrency::Instance() && MainScreenController::AreAllWindowsClosed(); });
    const int coins = CoinsToVisualAdd, energy = EnergyToVisualAdd;
    ClearValuteToVisualAdd();
    PanelUserCurrency::Instance()->OnChangeCurrency(Price::GetPrice(coins, Currency::Coins));
    PanelUserCurrency::Instance()->OnChangeCurrency(Price::GetPrice(energy, Currency::Energy));
    if (coins > 0 || energy > 0) InterfaceSoundController::PlaySound(coin);
    co_await RealSeconds(1.2f);  // until the mark has faded
}
