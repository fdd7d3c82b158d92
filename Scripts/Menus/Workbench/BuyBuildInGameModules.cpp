/*
 * Offers one block beside its whole set and shows which parts of the set the player lacks. The
 * block comes from the menu's parameter, and the set is looked up again at the purchase. After a
 * purchase a menu with the goods opens and this one closes; if it fails, this one stays open.
 */
#include "BuyBuildInGameModules.h"

#include <algorithm>

#include "Engine/Data/Localization.h"
#include "MenuType.h"
#include "PrizeType.h"

void BuyBuildInGameModules::OnShow() {
    constexpr float faint = 0.3f;  // of those that he has
    _item = BlocksParamsData::GetItem(Params().At<int>(0));
    // An unknown number closes the menu, as the rest and both buttons read _item.
    if (!_item) return Close();
    const BlockShop::Blocks set = BlockShop::SetOf(*_item), missing = BlockShop::Missing(set);
    _itemTexture->SetTexture(Texture::Load(_item->Icon()));
    _labelMessageBuyOne->SetText(Localization::Text(_item->key));
    _labelPriceOne->SetPrice(_item->price);
    for (const BlocksParamsItem* const block : set) {
        // Placed by slot and not by position in the set; at() throws if the menu has no picture
        // for that slot.
        const Ref<TextureWidget>& picture = _packTextures.at(size_t(block->slot));
        picture->SetTexture(Texture::Load(block->Icon()));
        picture->SetAlpha(std::ranges::count(missing, block) ? 1 : faint);
    }
    _labelPercents->SetText("-" + std::to_string(BlockShop::PercentOff(set)) + "%");
    _labelPricePack->SetPrice(BlockShop::PriceOf(set));
}

void BuyBuildInGameModules::OnClickBuyOne() {
    if (!BlockShop::Buy(*_item, 1)) return;
    MenuEvents::OpenMenuEvent(MenuType::GetPrize, {PrizeType::BUILD_ELEMENT, 1, _item->key});
    Close();
}
void BuyBuildInGameModules::OnClickBuyPack() {
    const BlockShop::Blocks set = BlockShop::SetOf(*_item);
    std::vector<Value> pictures;
    // All of the set, also what he had before, since buying it adds one of each.
    for (const BlocksParamsItem* const block : set) pictures.push_back(block->Icon());
    if (!BlockShop::Buy(set)) return;
    MenuEvents::OpenMenuEvent(MenuType::Congratulation, pictures);
    Close();
}
