#pragma once
#include "Engine/Events/HandlerList.h"
#include "MenuData.h"
#include "MenuParams.h"

// How any code opens and closes a menu, by the name of its panel: OpenMenuEvent("Logbook"). The scene's MenuController
// does it. Without one nothing happens.
class MenuEvents {
public:
    using Params = std::shared_ptr<MenuParams>;
    // With the path of its template.
    static inline HandlerList<const MenuType&, const Params&, const std::string&> OnOpenMenu;
    static inline HandlerList<const MenuType&> OnCloseMenu;

    static void OpenMenuEvent(const MenuType& menu, const Params& menuParams = std::make_shared<MenuParams>(),
        const std::string& templatePath = "") {
        OnOpenMenu(menu, menuParams, templatePath.empty() ? MenuData::GetDefaultPath(menu) : templatePath);
    }
    static void OpenMenuEvent(const MenuType& menu, std::vector<Value> parameters) {
        OpenMenuEvent(menu, std::make_shared<MenuParams>(std::move(parameters)));
    }
    static void CloseMenuEvent(const MenuType& menu) { OnCloseMenu(menu); }
};
