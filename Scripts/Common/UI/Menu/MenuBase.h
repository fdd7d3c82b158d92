#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Panel.h"
#include "MenuEvents.h"

// The base of every menu. It stands on the top of the menu's template,
// beside its panel; MenuController layers, shows and closes it.
class MenuBase : public Component {
public:
    const MenuType& Type() const { return _type; }         // as which it was opened
    virtual void Close();                                  // asks for it, and is what close buttons call
    virtual void Back() { Close(); }                       // what Escape calls: a menu with pages may only leave one
    virtual Ref<Widget> SideWindow() const { return {}; }  // all that it covers, if the player can go on beside it
    bool LetsWalk() const { return bool(SideWindow()); }

    bool IsOpened() const { return _isOpened; }
    const MenuParams& Params() const { return *_params; }  // of the last time that it was shown

    // Depths of panels: of its own one, and the highest of all in it. They keep their order when it is moved.
    int BaseLayer() const;
    void SetBaseLayer(int layer);
    int HigestLayer() const;

    // For MenuController.
    void SetType(const MenuType& type) { _type = type; }
    void DoShow(const std::shared_ptr<MenuParams>& menuParams);
    void DoHide();
    void SetCovered(bool covered);  // by another menu: the hide list goes and comes back

protected:
    std::vector<Ref<SceneObject>> HideList;  // what would show through a menu above, such as models

    virtual void OnShow() {}
    virtual void OnHide() {}

private:
    Panel* GetPanel() const;
    std::vector<Ref<Panel>> AllPanels() const;

    MenuType _type;
    mutable Ref<Panel> _panel;
    bool _isOpened = false, _isCovered = false;
    std::shared_ptr<MenuParams> _params = std::make_shared<MenuParams>();

    DESCRIBE(MenuBase, (Component), (Close, Back, IsOpened, BaseLayer, HigestLayer), (HideList))
};
