#pragma once
#include "Engine/Interface/Interface.h"
#include "PriceLabel.h"
#include "ShopStage.h"

// What the player is told of the chosen item, or of a category, and what he can do with it.
class ShopDetails : public Component {
public:
    HandlerList<> onChanged;  // he has bought, put on, taken off or upgraded something

    void Show(const ShopItem& item);
    void ShowText(const std::string& title, const std::string& text);

    void OnBuy();
    void OnEquip();
    void OnUpgrade();
    void OnView();

private:
    std::optional<ShopItem> _item;
    Ref<ShopStage> _stage;
    Ref<Label> _title, _description, _gradeName;
    Ref<Sprite> _grade;
    Ref<SceneObject> _values, _value;  // where they stand, and what they are copies of
    Ref<SceneObject> _perk;
    Ref<Sprite> _perkIcon;
    Ref<Label> _perkText;
    Ref<Button> _buy, _equip, _upgrade, _view;
    Ref<SceneObject> _gunRanks;
    Ref<PriceLabel> _price, _upgradePrice;
    Ref<Label> _equipText, _upgradeText;
    const Sound *_bought = nullptr, *_worn = nullptr, *_upgraded = nullptr;

    void ShowValues();
    void ShowPerk();
    void ShowButtons();
    void Done(bool succeeded, const Sound* sound);

    DESCRIBE(ShopDetails, (Component), (OnBuy, OnEquip, OnUpgrade, OnView),
        (_stage, _title, _description, _gradeName, _grade, _values, _value, _perk, _perkIcon, _perkText, _buy, _equip, _upgrade, _view, _gunRanks, _price, _upgradePrice,
            _equipText, _upgradeText, _bought, _worn, _upgraded))
};
