#pragma once
#include <algorithm>

#include "MenuBase.h"

// The menus of the scene, one over the other. Opening works at once. Closing hides a menu at
// the end of the frame and destroys it a frame later; one that is opened again before that
// stays. Escape closes the one on top, but never one that has come with the same press.
class MenuController : public Component {
public:
    static inline Ref<MenuController> Instance;  // of the current scene
    static inline HandlerList<> onMenuClosed;    // a frame after it is gone

    std::vector<Ref<MenuBase>> GetOpenedMenus() const;  // the lowest first
    int OpenedMenuCount() const { return int(GetOpenedMenus().size()); }
    static bool IsAnyOpened() { return Instance && Instance->OpenedMenuCount() > 0; }
    static bool LetsWalk() {
        if (!Instance) return true;
        const auto letsWalk = [](const Ref<MenuBase>& menu) { return menu->LetsWalk(); };
        return std::ranges::all_of(Instance->GetOpenedMenus(), letsWalk);
    }
    // Beside which the player goes on. None without a menu, or when one covers the screen.
    static Ref<Widget> SideWindow() {
        return IsAnyOpened() && LetsWalk() ? Instance->GetOpenedMenus().back()->SideWindow() : nullptr;
    }

    void Open(const MenuType& menu) { MenuEvents::OpenMenuEvent(menu); }
    void CloseMenu(const MenuType& type);
    void CloseAll();
    void HideAll();  // they stay open
    void UnHideAll();
    static bool AreHidden() { return Instance && Instance->_areHidden; }

    // While a loading screen covers everything the back key does nothing.
    void SetEscapeAvailable(bool available) { _isEscapeAvailable = available; }
    bool IsEscapeAvailable() const { return _isEscapeAvailable; }
    static bool WentBack();  // Escape, or the key that the player has chosen for "Menu"

private:
    Ref<SceneObject> _container;
    int _menuLayer = 100;
    std::vector<MenuType> _alwaysOnSceneMenus;  // are made at the start, and kept when they close
    std::vector<Ref<MenuBase>> _activeMenus;    // the lowest first, with those that are still to be destroyed
    std::vector<MenuType> _closing;             // asked for in this frame
    bool _isEscapeAvailable = true, _areHidden = false;

    void OnCreated() override { Instance = this; }
    void OnActivated() override;
    void OnDeactivated() override;
    void OnFirstRun() override;
    void OnFrame() override;

    void OpenMenu(const MenuType& type, const MenuEvents::Params& menuParams, const std::string& templatePath);
    Ref<MenuBase> InstantiateMenu(const MenuType& type, const std::string& templatePath);
    Ref<MenuBase> Find(const MenuType& type) const;
    Ref<MenuBase> Top() const;
    Routine CloseAtEndOfFrame(MenuType type);
    Routine DestroyMenu(Ref<MenuBase> menu);

    DESCRIBE(MenuController, (Component),
        (OpenedMenuCount, Open, CloseMenu, CloseAll, HideAll, UnHideAll, SetEscapeAvailable),
        (_container, _menuLayer, _alwaysOnSceneMenus))
};
