#pragma once
#include "BlockShop.h"
#include "Engine/Interface/Interface.h"
#include "MenuBase.h"
#include "PriceLabel.h"

// Sells a block of battles, or all of its set for less. Parameter: the number of the block.
class BuyBuildInGameModules : public MenuBase {
public:
    void OnClickBuyOne();
    void OnClickBuyPack();

private:
    const BlocksParamsItem* _item = nullptr;
    Ref<PriceLabel> _labelPriceOne, _labelPricePack;
    Ref<Label> _labelMessageBuyOne, _labelPercents;
    Ref<TextureWidget> _itemTexture;
    std::vector<Ref<TextureWidget>> _packTextures;  // by the places in a battle

    void OnShow() override;

    DESCRIBE(BuyBuildInGameModules, (MenuBase), (OnClickBuyOne, OnClickBuyPack),
        (_labelPriceOne, _labelPricePack, _labelMessageBuyOne, _labelPercents, _itemTexture, _packTextures))
};
