/*
 * Keeps a menu's type, parameters and open state, and moves its panels in depth as one. Close only
 * raises an event; the state changes in DoShow and DoHide. Covering switches the hide list and
 * leaves the menu open.
 */
#include "MenuBase.h"

#include "Engine/Interface/Touches.h"

void MenuBase::Close() { MenuEvents::CloseMenuEvent(Type()); }

Panel* MenuBase::GetPanel() const {
    if (!_panel) _panel = Object()->Get<Panel>();
    if (!_panel) Log::Warning(Object()->Name() + " has no panel at its top: it can't be drawn over other menus");
    return _panel.Get();
}
std::vector<Ref<Panel>> MenuBase::AllPanels() const { return Object()->GetAllBelow<Panel>(); }

int MenuBase::BaseLayer() const {
    const Panel* const own = GetPanel();
    return own ? own->Depth() : 0;
}
void MenuBase::SetBaseLayer(int layer) {
    // The same shift for each panel keeps their order: panels at 0 and 3, moved to 100, end at 100
    // and 103.
    const int way = layer - BaseLayer();
    for (const Ref<Panel>& panel : AllPanels()) panel->SetDepth(panel->Depth() + way);
}
int MenuBase::HigestLayer() const {
    int highest = BaseLayer();
    for (const Ref<Panel>& panel : AllPanels()) highest = std::max(highest, panel->Depth());
    return highest;
}

void MenuBase::DoShow(const std::shared_ptr<MenuParams>& menuParams) {
    _isOpened = true;
    Object()->SetActive(true);
    Touches::ShowsAnew(*Object());
    // Without parameters an empty set stands in, so that Params has something to refer to. It is
    // there before the callbacks run, which may read it.
    _params = menuParams ? menuParams : std::make_shared<MenuParams>();
    if (_params->OnShow) _params->OnShow();
    OnShow();
}

void MenuBase::DoHide() {
    Log::Information(Object()->Name() + " dohide");
    _isOpened = false;
    Object()->SetActive(false);
    const std::shared_ptr<MenuParams> params = _params;  // the callback may open it again
    if (Type() != MenuType::Settings && params->OnHide) params->OnHide();
    OnHide();
}

void MenuBase::SetCovered(bool covered) {
    if (std::exchange(_isCovered, covered) == covered) return;
    for (const Ref<SceneObject>& object : HideList)
        if (object) object->SetActive(!covered);
}
