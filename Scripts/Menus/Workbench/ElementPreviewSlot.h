#pragma once
#include "BlocksParamsData.h"
#include "Engine/Interface/Interface.h"
#include "PriceLabel.h"

// A block in the shop: how strong it is, what one costs, and how many the player has.
class ElementPreviewSlot : public Component {
public:
    void Setup(const BlocksParamsItem& item);
    virtual void OnPressBuy();

protected:
    const BlocksParamsItem* _item = nullptr;
    Ref<PriceLabel> _labelPrice;
    Ref<Label> _labelCount;

    virtual void Show();
    bool IsOwned() const;

private:
    Ref<TextureWidget> _textureItem;
    Ref<Sprite> _strengthIcon;

    void OnCreated() override;
    virtual int Grade() const;  // 1 to 3
    void BuyConfirmed(int count);

    DESCRIBE(ElementPreviewSlot, (Component), (OnPressBuy), (_labelPrice, _labelCount, _textureItem, _strengthIcon))
};
