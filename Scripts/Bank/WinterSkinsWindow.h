#pragma once
#include "BankItem.h"
#include "MenuBase.h"

// Sells the suits that cost money: all that the PurchaseCatalog has.
class WinterSkinsWindow : public MenuBase {
public:
    MenuType Type() const override { return MenuType::WinterSkins; }

private:
    Ref<SceneObject> _suits, _suit;  // where they stand, and what they are copies of

    void OnCreated() override {
        int place = 0;
        for (const IAP_ItemData& item : PurchaseCatalog::Items())
            if (item.reward.type == PrizeType::SUIT) Copy(_suit, _suits)->Get<BankItem>()->Initialize(item, place++, false);
    }

    DESCRIBE(WinterSkinsWindow, (MenuBase), (), (_suits, _suit))
};
