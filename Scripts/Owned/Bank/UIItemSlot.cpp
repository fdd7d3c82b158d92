/*
 * Fills a card from a blueprint or a prize; both forms of Init end in Show, which sets picture,
 * title, count and the button's kind.
 */
#include "UIItemSlot.h"

#include "Engine/Data/GameData.h"
#include "PrizeManager.h"

void UIItemSlot::Init(const Blueprint& item) {
    Show(item.GetTexture(), item.GetLocalizedTitle(), item.count, item.rank + 1);
}
// Of money the number stands before its word, where there is one: "3 gems".
void UIItemSlot::Init(const Prize& prize) {
    const bool isCounted = labelTitle && prize.prizeId.empty();
    // At least 1, the same lowest slot that a blueprint of rank 0 gets.
    const int rank = std::max(1, GameData::Whole(prize.prizeId, "Rank"));
    if (isCounted) Show(prize.GetTexture(), prize.GetName(), 1, rank);
    else Show(prize.GetTexture(), prize.GetLocalizedTitle(), prize.count, rank);
}

void UIItemSlot::Show(const Texture& picture, const std::string& title, int count, int rank) {
    textureItem->SetTexture(picture);
    if (labelTitle) labelTitle->SetText(title);
    // A single item shows no number, five show "×5".
    labelCount->SetText(count > 1 ? "×" + std::to_string(count) : "");
    _face->Get<Button>()->SetKind("slot " + std::to_string(rank));
}
