#pragma once
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Sprite.h"
#include "MenuBase.h"
#include "Prize.h"

// Shows a pack of blueprints that is for sale, or turns over one card after the other of what somebody was given: out
// of such a pack, or on one of the days that bring gifts. Whoever opens it has given it.
// Parameters: the kind, the title, and the key of the pack or a list of prizes; behind those of a day what comes
// tomorrow.
class OfferPackPanel : public MenuBase {
public:
    enum class PackType { BR_PRINT_PACK, BR_PRINT_PACK_SHOW, PROMO_DAILY_GIFTS };

    void BuyPack();
    static void ShowOpened(const std::vector<Prize>& prizes);  // what came out

private:
    Ref<Label> _title, _gemsPriceLabel;
    Ref<SceneObject> _list, _itemTemplate, _buttonBuy, _buttonOk, _hint, _tomorrow, _nextTemplate;
    std::vector<Ref<Sprite>> _icons;  // that say what it is
    const Sound* _turnSound = nullptr;
    Routine _turning;

    void OnShow() override;
    Routine TurnOver(std::vector<Prize> prizes);
    void ShowTomorrow(const std::vector<Prize>& prizes);

    DESCRIBE(OfferPackPanel, (MenuBase), (BuyPack),
        (_title, _gemsPriceLabel, _list, _itemTemplate, _buttonBuy, _buttonOk, _hint, _tomorrow, _nextTemplate, _icons,
            _turnSound))
};
DESCRIBE_ENUM(OfferPackPanel::PackType, (BR_PRINT_PACK, BR_PRINT_PACK_SHOW, PROMO_DAILY_GIFTS))
