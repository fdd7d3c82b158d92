#pragma once
#include <map>

#include "MenuType.h"

// Where the template of a menu lies.
struct MenuData {
    std::string TemplateName;  // below DEFAULT_PATH

    static constexpr const char* DEFAULT_PATH = "UI/Menu/";
    static const std::map<MenuType::Named, MenuData>& MENU_PARAMETERS();  // the panels of menus that have another name
    static std::string GetDefaultPath(const MenuType& menu) { return DEFAULT_PATH + menu.Panel(); }
};
