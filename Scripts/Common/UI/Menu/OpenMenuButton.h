#pragma once
#include "Engine/Interface/Button.h"
#include "MenuEvents.h"

// Makes the button beside it open a menu, and do nothing else.
class OpenMenuButton : public Component {
public:
    void onClick() { MenuEvents::OpenMenuEvent(_menuType); }

private:
    MenuType _menuType = MenuType::Shop;

    void OnCreated() override {
        const Ref<Button> button = Object()->Get<Button>();
        button->onClick.Clear();
        button->onClick.Add({this, &OpenMenuButton::onClick});
    }

    DESCRIBE(OpenMenuButton, (Component), (onClick), (_menuType))
};
