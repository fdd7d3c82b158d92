#pragma once
#include "BlueprintDetails.h"
#include "CraftCosts.h"
#include "MenuBase.h"
#include "TabsController.h"
#include "VisualItem.h"

// All that can be crafted. In the garage blueprints make it stronger. On the island it is made, while the match goes on
// behind the panel: there it stands at the side, shows at once what can be made now, and goes with the key that opened
// it, or with a click beside it. On a phone it is larger, and thumbs walk on beside it.
class CraftPanel : public MenuBase, public TouchNotices {
public:
    Ref<Widget> SideWindow() const override;

    void OnCreateItemClick();
    void OnUpgradeItemClick();
    void ShowBest(int tab);  // what is most worth a look there
    void ShowMaterials();

private:
    Ref<SceneObject> _window, _inBattle, _forThumbs;  // the window, and its places in a match
    Ref<Label> _title;
    Ref<TabsController> _tabs;
    std::vector<Ref<SceneObject>> _pages;   // weapons, armor
    std::vector<Ref<SceneObject>> _badges;  // on their tabs: something there is ready
    Ref<BlueprintDetails> _details;
    Ref<CraftCosts> _costs;
    Ref<SceneObject> _hint;  // beside the materials, in the garage
    const Sound* _upgradeSound = nullptr;
    Ref<VisualItem> _chosen;

    void OnCreated() override;
    void OnShow() override;
    void OnClick() override;
    void StandAtTheSide();
    Routine ListenToKeys();
    void OnItemClick(const Ref<VisualItem>& item);
    void Choose(const Ref<VisualItem>& item);
    void UpdatePanel();
    Ref<VisualItem> BestOf(int tab) const;

    DESCRIBE(CraftPanel, (MenuBase), (OnCreateItemClick, OnUpgradeItemClick, ShowBest, ShowMaterials),
        (_window, _inBattle, _forThumbs, _title, _tabs, _pages, _badges, _details, _costs, _hint, _upgradeSound))
};
