#pragma once
#include "Engine/Interface/Interface.h"
#include "MenuBase.h"
#include "RadioGroupObject.h"

// All blocks: those of battles, of which the player chooses five, and those
// that he builds maps with. Parameter: the category that is shown first.
class MapCraftPanel : public MenuBase {
public:
    void OnTabClick(int tab);

private:
    Ref<RadioGroupObject> _tabs;
    Ref<SceneObject> _grid, _templateElement, _templateInGameElement;
    Ref<SceneObject> _hint;  // what one does with those of battles

    void OnShow() override { _tabs->SelectButton(Params().At<int>(0)); }

    DESCRIBE(MapCraftPanel, (MenuBase), (OnTabClick), (_tabs, _grid, _templateElement, _templateInGameElement, _hint))
};
