#pragma once
#include "BattleRoyaleItem.h"
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"

struct ArmorItem;

// Something that crafting takes: its picture, how much of it the player has, and how much it must be.
class CraftCost : public Component {
public:
    void Show(const Texture& picture, int has, int needed) const;

private:
    Ref<TextureWidget> icon;
    Ref<Label> label;

    DESCRIBE(CraftCost, (Component), (), (icon, label))
};

// The chosen item in a match: what it takes. The item below it is a part of that.
class CraftCosts : public Component {
public:
    void Show(const BattleRoyale::Item& item);

private:
    Ref<Label> labelTitle;
    Ref<SceneObject> _gain;  // what a piece of armor adds
    Ref<Label> _points;
    Ref<SceneObject> resources;  // a row; its first one is copied for each
    Ref<Button> _create;
    Ref<SceneObject> _done;  // in place of both, for what he can't make any more: how strong it is
    Ref<SceneObject> _isMade, _range;
    Ref<Label> _powerCaption, _power, _distance;

    void ShowGain(const ArmorItem* piece) const;
    void ShowStrength(const BattleRoyale::Item& item) const;
    void Add(const Texture& picture, int has, int needed) const;

    DESCRIBE(CraftCosts, (Component), (),
        (labelTitle, _gain, _points, resources, _create, _done, _isMade, _range, _powerCaption, _power, _distance))
};
