#pragma once
#include "Engine/Interface/Label.h"
#include "Price.h"

// A price on a slot or a buy button, in whatever currency it is; in its place the level
// from which on the item can be bought. In panels it is the piece <PriceTag/>. What
// stands in a row with one of its labels, such as an icon, comes and goes with it.
class PriceLabel : public Component {
public:
    // `specials`: for shards it says whether there are enough, not how many.
    void SetPrice(const Price& price, bool specials = false);
    void BlockByLevel(int level);
    void UpdateLabelVisibily(CurrencyType priceType);

private:
    Ref<Label> _coins, _energy, _modules, _vipPoints, _shards, _free, _blockedByLevel;
    Ref<Label> _priceOldCoins, _priceOldEnergy, _priceOldModules, _priceOldVipPoints;  // before the sale

    void Show(const Ref<Label>& label, bool shown) const;
    static void Write(const Price& price, const Ref<Label>& label, const Ref<Label>& old);

    DESCRIBE(PriceLabel, (Component), (BlockByLevel, UpdateLabelVisibily),
        (_coins, _energy, _modules, _vipPoints, _shards, _free, _blockedByLevel, _priceOldCoins, _priceOldEnergy,
            _priceOldModules, _priceOldVipPoints))
};
