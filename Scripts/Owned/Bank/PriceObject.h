#pragma once
#include "Engine/Interface/Label.h"
#include "Engine/Text/Text.h"
#include "Price.h"

// A plain price with the icon of its currency. In panels it is the piece <Cost/>.
class PriceObject : public Component {
public:
    void SetPrice(const Price& price) {
        const CurrencyType type = price.Currency->Type();
        pricelabel->SetText(Text::Grouped(price.Value));
        coinsIco->SetActive(type == CurrencyType::COINS);
        energyIco->SetActive(type == CurrencyType::ENERGY);
        shardIco->SetActive(type == CurrencyType::SHARDS);
    }

private:
    Ref<Label> pricelabel;
    Ref<SceneObject> coinsIco, energyIco, shardIco;

    DESCRIBE(PriceObject, (Component), (), (pricelabel, coinsIco, energyIco, shardIco))
};
