#pragma once
#include "Engine/Interface/Interface.h"
#include "MenuBase.h"

// Before a battle royale: the gliders and trails that one can collect pass by, and a button looks for a match.
class PanelBattleRoyaleStart : public MenuBase {
public:
    void StartBattleRoyale();

private:
    Ref<SceneObject> _itemTemplateFlier, _itemTemplateLine;
    Ref<Widget> _itemGrid;  // a row; all things stand in it twice, so that it has no end
    float _speed = 30;      // units a second

    void OnShow() override { FillItems(); }
    void OnFrame() override;
    void FillItems();
    static void DoStart();

    DESCRIBE(PanelBattleRoyaleStart, (MenuBase), (StartBattleRoyale),
        (_itemTemplateFlier, _itemTemplateLine, _itemGrid, _speed))
};
