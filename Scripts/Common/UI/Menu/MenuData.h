#pragma once
#include <map>
#include <string>

enum class MenuType : int32_t;

// Where the template of each menu lies.
struct MenuData {
    std::string TemplateName;    // below DEFAULT_PATH
    bool AlwaysOnScene = false;  // is kept when it closes

    static constexpr const char* DEFAULT_PATH = "UI/Menu/";
    static const std::map<MenuType, MenuData>& MENU_PARAMETERS();
    static std::string GetDefaultPath(MenuType type);
};
