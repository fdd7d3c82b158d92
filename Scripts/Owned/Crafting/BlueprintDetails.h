#pragma once
#include "BattleRoyaleItem.h"
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"

// The chosen item in the garage: how strong it is, what the next level brings, and how many blueprints that takes.
class BlueprintDetails : public Component {
public:
    void Show(const BattleRoyale::Item& item);
    void SayWhatIsMissing(const BattleRoyale::Item& item) const;
    void Celebrate() const;

private:
    Ref<Button> _face, _upgrade;
    Ref<TextureWidget> textureItem;
    Ref<Sprite> _rank;
    Ref<Label> labelTitle, _about, _level;
    Ref<SceneObject> _ability;  // of an item that has one
    Ref<Sprite> _abilityIcon;
    Ref<Label> _abilityName;
    Ref<Label> labelPowerTTX, labelPower, labelRange;
    Ref<SceneObject> _range;   // armor has none
    Ref<SceneObject> _growth;  // what the next level brings besides
    Ref<Label> _growthCaption, _growthValue;
    Ref<Label> labelPrintsCount;
    Ref<ProgressBar> _prints;
    Ref<SceneObject> padGarageHavePrints, padBlocked, _padTop;

    void ShowAbility(const BattleRoyale::Item& item) const;
    void ShowStats(const BattleRoyale::Item& item) const;

    DESCRIBE(BlueprintDetails, (Component), (),
        (_face, _upgrade, textureItem, _rank, labelTitle, _about, _level, _ability, _abilityIcon, _abilityName,
            labelPowerTTX, labelPower, labelRange, _range, _growth, _growthCaption, _growthValue, labelPrintsCount,
            _prints, padGarageHavePrints, padBlocked, _padTop))
};
