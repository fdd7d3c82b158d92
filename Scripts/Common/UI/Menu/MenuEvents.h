#pragma once
#include "Engine/Events/HandlerList.h"
#include "MenuData.h"
#include "MenuParams.h"

// How any code opens and closes a menu; the scene's MenuController does it. Without one nothing happens.
class MenuEvents {
public:
    using Params = std::shared_ptr<MenuParams>;
    static inline HandlerList<MenuType, const Params&, const std::string&> OnOpenMenu;  // with the path of its template
    static inline HandlerList<MenuType> OnCloseMenu;

    static void OpenMenuEvent(MenuType type, const Params& menuParams = std::make_shared<MenuParams>(), const std::string& templatePath = "") {
        OnOpenMenu(type, menuParams, templatePath.empty() ? MenuData::GetDefaultPath(type) : templatePath);
    }
    static void OpenMenuEvent(MenuType type, std::vector<Value> parameters) { OpenMenuEvent(type, std::make_shared<MenuParams>(std::move(parameters))); }
    static void CloseMenuEvent(MenuType type) { OnCloseMenu(type); }
};
