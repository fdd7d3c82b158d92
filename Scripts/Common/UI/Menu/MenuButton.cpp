#include "MenuButton.h"

#include "MenuEvents.h"

void MenuButton::Open() {
    // The quick battle gave way to the battle royale.
    if (MenuType == ::MenuType::QuickBattle) {
        MenuType = ::MenuType::BattleRoyaleStart;
        TemplatePath = "UI/Menu/Panel_BattleRoyaleStart";
    }
    std::vector<Value> values(Params.begin(), Params.end());
    MenuEvents::OpenMenuEvent(MenuType, std::make_shared<MenuParams>(std::move(values)), TemplatePath);
}
