#include "PadItem.h"

#include "Engine/Data/Localization.h"
#include "ItemKind.h"
#include "PrizeManager.h"

void PadItem::UpdateItem() {
    _header->SetText(Header());
    _texture->SetTexture(_quest->GetTexture());
    _count->SetText(_quest->rewardCount > 1 ? std::to_string(_quest->rewardCount) : "");
}

std::string PadItem::TitleOf(const SoftTasks::SoftTask& quest) {
    const std::string count = quest.rewardCount > 1 || quest.prizeId.empty() ? std::to_string(quest.rewardCount) : "";
    if (quest.prizeId.empty()) return PrizeManager::GetLocalizedTitle(quest.prizeType, count, "");
    const std::string name = Localization::Text(ItemKind::Fill(ItemKind::Of(quest.prizeType).name, quest.prizeId));
    return count.empty() ? name : count + " × " + name;
}
