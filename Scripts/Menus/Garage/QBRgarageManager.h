#pragma once
#include "Engine/Data/StoredSettings.h"
#include "Engine/Engine.h"
#include "PanelUserCurrency.h"
#include "PrivacyConsent.h"

// Receives the player in the garage: it gives a new one his first
// stock, asks for his name, and shows what he has earned outside.
class QBRgarageManager : public Component {
public:
    static inline Ref<QBRgarageManager> Instance;

    static constexpr int& CoinsToVisualAdd = PanelUserCurrency::CoinsToShow;
    static constexpr int& EnergyToVisualAdd = PanelUserCurrency::EnergyToShow;
    static void ClearValuteToVisualAdd() { CoinsToVisualAdd = EnergyToVisualAdd = 0; }

    ActionList onNameEntered;

    static bool IsPrivacyAccepted() { return PrivacyConsent::IsGiven(); }
    static void SetPrivacyAccepted(bool accepted) { PrivacyConsent::Set(accepted); }
    static bool IsNameEntered() { return StoredSettings::Account().Get("IsNameEntered", false); }
    static void SetNameEntered(bool entered) { StoredSettings::Account().Set("IsNameEntered", entered); }

    static bool IsNameMissing();

    void ShowNameWindow();
    void NameEntered();
    static bool IsAskingForName() { return Instance && Instance->_isNameAsked; }
    void ShowUserCurrencyEffect() { _counting = Start(ShowEarned()); }
    // What the player has earned is being counted in; no window may lie over it.
    static bool IsCounting() { return Instance && Instance->_counting.IsRunning(); }

private:
    Ref<SceneObject> enterNameObject, mainMenu;
    const Sound* coin = nullptr;
    Routine _counting;
    bool _isNameAsked = false;

    void OnCreated() override;
    void OnFirstRun() override;
    void OnFrame() override;
    void ShowOnly(const Ref<SceneObject>& shown);
    static void GiveFirstStock();
    Routine ShowEarned();

    DESCRIBE(QBRgarageManager, (Component), (onNameEntered, ShowNameWindow, NameEntered, ShowUserCurrencyEffect),
        (enterNameObject, mainMenu, coin))
};
