#pragma once
#include "Engine/Interface/Interface.h"
#include "PriceLabel.h"
#include "ShopItem.h"

// One item on a page of the shop: its picture, and below it what
// it costs, which level it waits for, or that the player has it.
class ShopSlot : public Component {
public:
    void SetItem(const ShopItem& item, bool isNew);
    const ShopItem& Item() const { return _item; }
    void UpdateSlotAppearance();  // after it was bought or put on
    void SetSelected(bool selected) const { Object()->Get<Button>()->SetChosen(selected); }
    HandlerList<const ShopItem&> onSeen;  // once: it was in the window of its list

private:
    void OnActivated() override { Start(WaitUntilSeen()); }
    Routine WaitUntilSeen();

    ShopItem _item;
    Ref<TextureWidget> _picture;
    Ref<Sprite> _grade;
    Ref<PriceLabel> _price;
    Ref<SceneObject> _owned, _locked, _worn, _new;
    Ref<Label> _count;   // that he has of what is used up
    Ref<Label> _points;  // of armor, so that its pieces can be compared

    DESCRIBE(ShopSlot, (Component), (UpdateSlotAppearance),
        (_picture, _grade, _price, _owned, _locked, _worn, _new, _count, _points))
};
