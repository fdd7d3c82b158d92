#include "MenuButton.h"

#include "MenuEvents.h"

void MenuButton::Open() {
    // The quick battle gave way to the battle royale.
    if (MenuType == ::MenuType::QuickBattle) {
        MenuType = ::MenuType::BattleRoyaleStart;
        TemplatePath = "UI/Menu/Panel_BattleRoyaleStart";
    }
    MenuEvents::OpenMenuEvent(
        MenuType, std::make_shared<MenuParams>(std::vector<Value>(Params.begin(), Params.end())), TemplatePath);
}
