#pragma once
#include "Engine/Interface/Button.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/TextureWidget.h"
#include "PurchaseCatalog.h"

// A pack of coins or gems. A click buys it.
class BankItem : public Component {
public:
    // `place` on its shelf: the packs further on look like more.
    void Initialize(const IAP_ItemData& item, int place, bool isBest);

private:
    Ref<Label> _count, _free, _price;
    Ref<TextureWidget> _picture;
    Ref<SceneObject> _gems, _best;  // beside a price in gems; on what is the best value

    DESCRIBE(BankItem, (Component), (), (_count, _free, _price, _picture, _gems, _best))
};
