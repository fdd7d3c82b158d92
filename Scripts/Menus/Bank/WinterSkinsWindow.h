#pragma once
#include <algorithm>

#include "BankItem.h"
#include "ConfigurationValues.h"
#include "MenuBase.h"
#include "Offer.h"
#include "PrizeType.h"

// Sells the suits that cost money: all that the PurchaseCatalog has.
class WinterSkinsWindow : public MenuBase {
public:
    static std::vector<IAP_ItemData> Suits() {
        std::vector<IAP_ItemData> suits = PurchaseCatalog::Items();
        std::erase_if(suits, [](const IAP_ItemData& item) { return item.reward.type != PrizeType::SUIT; });
        return suits;
    }

private:
    Ref<SceneObject> _suits, _suit;  // where they stand, and what they are copies of

    void OnCreated() override {
        int place = 0;
        for (const IAP_ItemData& suit : Suits()) Copy(_suit, _suits)->Get<BankItem>()->Initialize(suit, place++, false);
    }

    DESCRIBE(WinterSkinsWindow, (MenuBase), (), (_suits, _suit))
};

// Leads there while the configuration says that it is winter, and the player has not got them all.
class WinterOffer : public Offer {
    bool OfferActive() const override {
        if (!ConfigurationValues::GetConfigBool("EnableWinterItems")) return false;
        const auto isOwned = [](const IAP_ItemData& suit) { return suit.reward.WeHaveThis(); };
        return !std::ranges::all_of(WinterSkinsWindow::Suits(), isOwned);
    }

    DESCRIBE(WinterOffer, (Offer), ())
};
