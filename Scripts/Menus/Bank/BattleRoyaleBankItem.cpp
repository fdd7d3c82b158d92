/*
 * Fills a shelf place with a blueprint pack and opens its details when clicked, where the key
 * stored by Initialize is what Block and ShowPack later build the pack from again.
 */
#include "BattleRoyaleBankItem.h"

#include "Engine/Data/Localization.h"
#include "Engine/Interface/Button.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "OfferPackPanel.h"

void BattleRoyaleBankItem::Initialize(const std::string& packKey) {
    _packKey = packKey;
    const BlueprintPack pack(packKey);
    int count = 0;
    // Adds up pieces, not kinds: 2 of one print and 3 of another show as 5.
    for (const Blueprint& print : pack.prints) count += print.count;
    _title->SetText(Localization::Text(pack.titleLocKey));
    _count->SetText(Localization::Text("bank.prints", count));
    _price->SetText(std::to_string(pack.price.Value));
    _picture->SetTexture(Texture::Load(packKey + "_b"));
    Object()->Get<Button>()->SetKind("slot " + std::to_string(pack.Grade()));
    Block();
}

// Without a key, before Initialize, no pack is looked up and the cover stays off.
void BattleRoyaleBankItem::Block() { _block->SetActive(!_packKey.empty() && !BlueprintPack(_packKey).IsOfUse()); }

void BattleRoyaleBankItem::ShowPack() {
    if (_block->OwnActive()) return;
    const std::string title = Localization::Text(BlueprintPack(_packKey).titleLocKey);
    MenuEvents::OpenMenuEvent(MenuType::OfferPackDetails, {OfferPackPanel::PackType::BR_PRINT_PACK, title, _packKey});
}
