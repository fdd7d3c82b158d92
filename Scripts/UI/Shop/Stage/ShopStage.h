#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/TouchNotices.h"
#include "ShopCharacter.h"
#include "ShopItem.h"

class Widget;

// Shows what is looked at in the shop. It lies on a stage of its own, far above everything, where the player's character wears, holds or flies it.
// That is seen in place of the scene; what is shown always stands where this widget is on the screen. Who drags there turns it.
class ShopStage : public Component, public TouchNotices {
public:
    void Show(const ShopItem& item);
    void ShowPlayer();          // as he is
    void SetAlone(bool alone);  // the thing itself, without him
    bool IsAlone() const { return _alone; }
    void ChangeBattleRoyaleGunRank(int by);  // of the weapon that a set is shown on

private:
    // How much room is needed around what is shown, and where its middle is above its feet; meters.
    struct Frame {
        float width, height, middle;
    };

    Template stage;
    Ref<SceneObject> _stage, _turntable, _thing;
    Ref<ShopCharacter> _character;
    Ref<Camera> _eye, _scene;  // _scene: that of the garage, which rests
    std::optional<ShopItem> _shown;
    bool _alone = false;
    int _gunRank = 2;  // 0 to 4
    Frame _frame{}, _goal{};
    float _turn = 0;  // by hand, degrees

    void OnActivated() override;
    void OnDeactivated() override;
    void OnDrag(Vector2 units) override { _turn -= units.x * 0.6f; }
    void OnAfterUpdates() override;
    void ShowOnPlayer(const ShopItem& item);
    void ShowAlone(const ShopItem& item);
    static bool IsForPlayer(const ShopItem& item);

    DESCRIBE(ShopStage, (Component), (SetAlone, IsAlone, ShowPlayer, ChangeBattleRoyaleGunRank), (stage))
};
