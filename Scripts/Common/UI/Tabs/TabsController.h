#pragma once
#include "Engine/Interface/Button.h"
#include "Engine/Interface/Label.h"

// One button of a tab strip, and what is seen while it is the current one.
struct Tab {
    Ref<::Button> Button;  // told apart by the name of its object
    Ref<SceneObject> AssociatedObject;
    Ref<SceneObject> Hider;  // a shade over the tab while it is not the current one
    std::string TitleLocalizationKey;
    ActionList SendToButton;  // runs each time that it becomes the current one

    DESCRIBE(Tab, (), (Button, AssociatedObject, Hider, TitleLocalizationKey, SendToButton))
};

// A row of buttons with a page for each, of which one is seen. Without a list of tabs it takes the buttons below it
// and gives them the children of `_pages` in their order; that is what <Tabs pages="/pages"> does.
class TabsController : public Component {
public:
    enum class TabIndicationMode { ChangeButtonState, ActivateHider, ChangeCollider };

    void SetAssociatedObject(int index, const Ref<SceneObject>& obj);
    void Select(int index) {
        _defaultTabIndex = index;
        FirstSelect();
    }

private:
    TabIndicationMode _mode = TabIndicationMode::ChangeButtonState;
    Ref<Label> _title;
    std::vector<Tab> _tabs;
    Ref<SceneObject> _pages;
    int _defaultTabIndex = 0;
    bool _workOnEnable = false;  // goes back to the first one each time that the strip appears

    void OnCreated() override;
    void OnActivated() override;
    void OnFirstRun() override;
    void GatherTabs();
    void FirstSelect();
    void OnButtonClick(const Tab& activeTab);
    void ChangeTab(const Tab& tab, bool activate) const;

    DESCRIBE(TabsController, (Component), (SetAssociatedObject),
        (_mode, _title, _tabs, _pages, _defaultTabIndex, _workOnEnable))
};
DESCRIBE_ENUM(TabsController::TabIndicationMode, (ChangeButtonState, ActivateHider, ChangeCollider))
