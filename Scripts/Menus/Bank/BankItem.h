#pragma once
#include "Engine/Interface/Button.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/TextureWidget.h"
#include "PurchaseCatalog.h"

// A pack of coins or gems, or a suit that costs money. A click asks whether to buy it.
class BankItem : public Component {
public:
    // `place` on its shelf: the packs further on look like more.
    void Initialize(const IAP_ItemData& item, int place, bool isBest);
    int Count() const { return _reward.count; }
    void ShowEnough(bool isEnough);  // for what he wants to buy with it

private:
    Ref<Label> _count, _free, _price;
    Ref<TextureWidget> _picture;
    Ref<SceneObject> _gems, _best, _enough, _owned;  // beside a price in gems; two badges; over what one has once
    Prize _reward;
    bool _isBest = false;

    void ShowOwned(const std::string&, bool) { _owned->SetActive(_reward.WeHaveThis()); }

    DESCRIBE(BankItem, (Component), (), (_count, _free, _price, _picture, _gems, _best, _enough, _owned))
};
