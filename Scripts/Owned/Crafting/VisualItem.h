#pragma once
#include "BattleRoyaleItem.h"
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"
#include "PrizeType.h"

// One item in the crafting panel: what it looks like, how good
// it is, and whether something can be done with it right now.
class VisualItem : public Component {
public:
    BattleRoyale::Item* DataItem() const;  // none when there is no such item
    bool IsReady() const;                  // to be crafted, or in the garage to be upgraded
    void SetSelected(bool selected) const { Object()->Get<Button>()->SetChosen(selected); }

private:
    PrizeType type = PrizeType::GUN;
    int indexRow = 0, indexColumn = 0;  // its slot and rank, from 0
    Ref<TextureWidget> texture;
    Ref<Label> labelLevel;
    Ref<SceneObject> _lock, _created, _ready;

    void OnCreated() override;
    void OnActivated() override { Setup(); }
    void Setup();

    DESCRIBE(
        VisualItem, (Component), (IsReady), (type, indexRow, indexColumn, texture, labelLevel, _lock, _created, _ready))
};
