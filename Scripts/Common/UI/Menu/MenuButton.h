#pragma once
#include "Engine/Interface/Button.h"
#include "MenuType.h"

// Opens a menu. Its texts are the menu's parameters, in their order.
class MenuButton : public Button {
public:
    ::MenuType MenuType = ::MenuType::Shop;
    std::string TemplatePath;  // empty: the usual one
    std::vector<std::string> Params;

    void CallClick() { Click(); }

private:
    void OnCreated() override { onClick.Add({this, &MenuButton::Open}); }
    void Open();

    DESCRIBE(MenuButton, (Button), (MenuType, TemplatePath, Params, CallClick))
};
