/*
 * Puts a quest's title, picture and count on its item.
 */
#include "PadItem.h"

void PadItem::UpdateItem() {
    _header->SetText(Header());
    _texture->SetTexture(_quest->GetTexture());
    // A count of one or less stays blank.
    _count->SetText(_quest->rewardCount > 1 ? std::to_string(_quest->rewardCount) : "");
}
