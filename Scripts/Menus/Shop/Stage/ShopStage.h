#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"
#include "ShopCharacter.h"
#include "ShopItem.h"
#include "UiOnPressRotator.h"

// Shows what is looked at in the shop. It lies on a stage of its own, far above everything, where the player's
// character wears, holds or flies it.
// That is seen in place of the scene, from where what is shown fills this widget on the screen, or the room beside the
// text below it, if it is larger there. Who drags it turns it, or looks from above.
class ShopStage : public Component {
public:
    HandlerList<> onShown;  // of an item, or of him alone

    void Show(const ShopItem& item);
    const std::optional<ShopItem>& Shown() const { return _shown; }
    void ShowSet(const std::string& armorSet);  // all of it, on him
    void ShowPlayer();                          // as he is
    void SetAlone(bool alone);                  // the thing itself, without him
    bool IsAlone() const { return _alone; }
    void SwitchSuit();                       // shows him without his suit, which hides much, or in it again
    void ChangeBattleRoyaleGunRank(int by);  // of the weapon that a set is shown on
    void Rejoice();                          // for a moment, over what he got

private:
    // What must be seen: how wide and high it is, and where its middle is above the turntable; meters.
    struct Frame {
        float width, height, middle;
    };
    static const Frame whole;  // the player from head to foot
    // Of the screen; pixels.
    struct Area {
        Vector2 lower, upper;
        float MetersAPixel(const Frame& seen) const;
    };

    Template stage;
    Ref<SceneObject> _stage, _turntable, _thing, _place;
    Ref<ShopCharacter> _character;
    Ref<Camera> _eye, _scene;  // _scene: that of the garage, which rests
    Ref<UiOnPressRotator> _hand;
    Ref<Button> _suitSwitch;
    Ref<Button> _lowerRank, _higherRank;  // of the weapon that a set is shown on
    Ref<Sprite> _gunRankMark;
    Ref<Label> _gunName;
    std::optional<ShopItem> _shown;
    std::string _shownSet;  // of armor
    bool _alone = false;
    int _gunRank = 2;  // the lowest is 0
    Frame _frame{}, _goal{};
    Area _area;  // where it is shown, which follows softly

    void OnActivated() override;
    void OnDeactivated() override;
    void OnAfterUpdates() override;
    Area BestArea() const;
    float LeastPitch(float away) const;
    void Go(const char* place, const Frame& frame, float turn = 14, float above = 0);
    void ShowOnPlayer(const ShopItem& item);
    void ShowArmor(const ShopItem& item);
    void ShowFlier(const std::string& key);
    void ShowAlone(const ShopItem& item);
    void ShowGunRank(const std::string& gun);
    void ShowSuitSwitch();

    DESCRIBE(ShopStage, (Component), (SetAlone, IsAlone, ShowPlayer, ChangeBattleRoyaleGunRank, Rejoice, SwitchSuit),
        (stage, _suitSwitch, _lowerRank, _higherRank, _gunRankMark, _gunName))
};
