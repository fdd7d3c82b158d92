#pragma once
#include "CurrencyType.h"
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"

// For the web portal, whose bank takes no money.

// A pack of money for which the player watches some advertisements.
class BankItemVimo : public Component {
public:
    struct Data {
        std::string itemId;
        int rewardCount = 0, defaultViews = 0;  // what it brings, and for how many of them
        CurrencyType currencyType = CurrencyType::COINS;
        int vipPoints = 0;

        DESCRIBE(Data, (), (itemId, rewardCount, defaultViews, currencyType, vipPoints))
    };

    void Setup(const std::string& purchaseId, const Ref<Label>& labelItemCount, const Ref<Label>& labelVipPoints = {});
    void OnButtonClick();

private:
    Ref<Label> _views;  // how many are left
    Data _pack;
    int _viewsLeft = 0;

    static Data GetMyItem(const std::string& purchaseId);
    void ShowViews(int left);

    DESCRIBE(BankItemVimo, (Component), (OnButtonClick), (_views))
};

// Says how many keys are in a pack, and how many of them are a present.
class KeyItemVimo : public Component {
    std::string itemId;
    Ref<Label> _raw, _bonus;

    void OnFirstRun() override;

    DESCRIBE(KeyItemVimo, (Component), (), (itemId, _raw, _bonus))
};

// The texts of its window for errors.
class VimoErrorWindowController : public Component {
    Ref<Label> ErrorTitle, ErrorText;

    DESCRIBE(VimoErrorWindowController, (Component), (), (ErrorTitle, ErrorText))
};
