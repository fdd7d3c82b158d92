/*
 * Runs a strip of tabs of which one is current. A click and the first selection both end in
 * OnButtonClick, which updates each tab, shows the page, writes the title and at last runs the
 * actions of the tab. Tabs are told apart by the names of their button objects, so GatherTabs
 * makes double names differ.
 */
#include "TabsController.h"

#include <algorithm>

#include "Engine/Interface/LocalizedText.h"
#include "Engine/Interface/TouchArea.h"

void TabsController::OnCreated() {
    if (_tabs.empty()) GatherTabs();
    // The handler keeps the index and looks the tab up when it is clicked, so a page set later by
    // SetAssociatedObject is found too.
    for (size_t i = 0; i < _tabs.size(); i++)
        _tabs[i].Button->onClick.Add({this, [this, i] { OnButtonClick(_tabs[i]); }});
}

// Names that nobody gave are made different.
void TabsController::GatherTabs() {
    for (const Ref<Button>& button : Object()->GetAllBelow<Button>()) {
        SceneObject& object = *button->Object();
        const auto hasItsName = [&](const Tab& tab) { return tab.Button->Object()->Name() == object.Name(); };
        // Three buttons named "Tab" end up as "Tab", "Tab 2" and "Tab 3". With equal names,
        // OnButtonClick would take several tabs for the current one.
        if (std::ranges::any_of(_tabs, hasItsName))
            object.SetName(object.Name() + " " + std::to_string(_tabs.size() + 1));
        // The size before the push is the number of the page: the first button gets child 0.
        _tabs.push_back({button, _pages ? _pages->Child(int(_tabs.size())) : nullptr, {}, {}, {}});
    }
}

void TabsController::OnActivated() {
    if (_workOnEnable) FirstSelect();
}
void TabsController::OnFirstRun() {
    if (!_workOnEnable) FirstSelect();
}
void TabsController::FirstSelect() {
    // An index outside the list is moved to its nearest end: with three tabs, 7 opens the last and
    // -1 the first.
    if (!_tabs.empty()) OnButtonClick(_tabs[size_t(Clamp(_defaultTabIndex, 0, int(_tabs.size()) - 1))]);
}

void TabsController::SetAssociatedObject(int index, const Ref<SceneObject>& obj) {
    if (index >= 0 && index < int(_tabs.size())) _tabs[size_t(index)].AssociatedObject = obj;
}

void TabsController::OnButtonClick(const Tab& activeTab) {
    for (const Tab& tab : _tabs) ChangeTab(tab, tab.Button->Object()->Name() == activeTab.Button->Object()->Name());
    // Two tabs may share a page.
    if (activeTab.AssociatedObject) activeTab.AssociatedObject->SetActive(true);
    if (_title) LocalizedText::Write(*_title, "@" + activeTab.TitleLocalizationKey);
    activeTab.SendToButton();
}

void TabsController::ChangeTab(const Tab& tab, bool activate) const {
    const Ref<SceneObject> object = tab.Button->Object();
    Ref<TouchArea> area = object->Get<TouchArea>();
    switch (_mode) {
        case TabIndicationMode::ChangeButtonState:
            tab.Button->SetEnabled(!activate);
            tab.Button->SetChosen(activate);
            break;
        case TabIndicationMode::ActivateHider:
            if (tab.Hider) tab.Hider->SetActive(!activate);
            break;
        case TabIndicationMode::ChangeCollider:
            // In this mode the touch area is looked for with GetBelow, not just on the object of
            // the button itself.
            area = object->GetBelow<TouchArea>();
            break;
        default:
            throw BadValue("a tab strip has no mode " + std::to_string(int(_mode)));
    }
    // Applies in each mode: the current tab takes no touches until another one is chosen.
    if (area) area->SetEnabled(!activate);
    if (tab.AssociatedObject) tab.AssociatedObject->SetActive(activate);
}
