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
    // On a button that sells: what it offers, or how much he lacks for that.
    static void ShowOffer(const Ref<Button>& button, const Ref<Label>& text, const char* offer, const Price& price);

    void OnBuy();
    void OnEquip();
    void OnUpgrade();
    void OnView();
    void OnPaint();

private:
    std::optional<ShopItem> _item;
    Ref<ShopStage> _stage;
    Ref<Label> _title, _description, _gradeName;
    Ref<Sprite> _grade;
    Ref<SceneObject> _values, _value;  // where they stand, and what they are copies of
    Ref<SceneObject> _ability;         // of a weapon or armor that has one
    Ref<Sprite> _abilityIcon;
    Ref<Label> _abilityText;
    Ref<Button> _buy, _equip, _upgrade, _paint, _view;
    Ref<SceneObject> _gunRanks;
    Ref<PriceLabel> _price, _upgradePrice;
    Ref<Label> _buyText, _equipText, _upgradeText;
    Ref<SceneObject> _closed;  // in place of the buttons, until he has the level
    Ref<Label> _levelText, _levels;
    Ref<ProgressBar> _way;
    const Sound *_bought = nullptr, *_worn = nullptr, *_upgraded = nullptr, *_refused = nullptr;
    int _newest = -1;   // of the fingers that were there when the item came: they have pressed for another one
    double _rests = 0;  // until then a second press on the same thing means nothing: another button may stand there now

    void OnCreated() override;
    void OnActivated() override;
    void ShowDescription();
    void ShowAbility(const std::string& icon, const std::string& text);
    void ShowValues();
    void ShowButtons();
    void ShowPrice();
    void ShowWay();  // to the level that opens it
    void ShowWearing();
    void ShowUpgrade();
    bool IsResting() const;
    void Done(bool succeeded, const Sound* sound);

    DESCRIBE(ShopDetails, (Component), (OnBuy, OnEquip, OnUpgrade, OnView, OnPaint),
        (_stage, _title, _description, _gradeName, _grade, _values, _value, _ability, _abilityIcon, _abilityText, _buy,
            _equip, _upgrade, _paint, _view, _gunRanks, _price, _upgradePrice, _buyText, _equipText, _upgradeText,
            _closed, _levelText, _levels, _way, _bought, _worn, _upgraded, _refused))
};
