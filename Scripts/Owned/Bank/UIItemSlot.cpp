#include "UIItemSlot.h"

#include "Engine/Data/GameData.h"
#include "PrizeManager.h"

void UIItemSlot::Init(const Blueprint& item) {
    Show(item.GetTexture(), item.GetLocalizedTitle(), item.count, item.rank + 1);
}
// Of money the number stands before its word, where there is one: "3 gems".
void UIItemSlot::Init(const Prize& prize) {
    const bool isCounted = labelTitle && prize.prizeId.empty();
    Show(prize.GetTexture(), isCounted ? prize.GetName() : prize.GetLocalizedTitle(), isCounted ? 1 : prize.count,
        std::max(1, GameData::Whole(prize.prizeId, "Rank")));
}

void UIItemSlot::Show(const Texture& picture, const std::string& title, int count, int rank) {
    textureItem->SetTexture(picture);
    if (labelTitle) labelTitle->SetText(title);
    labelCount->SetText(count > 1 ? "×" + std::to_string(count) : "");
    _face->Get<Button>()->SetKind("slot " + std::to_string(rank));
}
