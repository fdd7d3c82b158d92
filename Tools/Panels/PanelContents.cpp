/*
 * Keeps the one table in which the rows of all sample files gather, and makes the actions and
 * contents those rows ask for.
 */
#include "PanelContents.h"

#include <filesystem>

#include "Engine/Data/Localization.h"
#include "Engine/Interface/Interface.h"
#include "MenuController.h"
#include "WebPicture.h"

PanelRows::Map& PanelRows::All() {
    // Made at the first call, because the rows in other files are added before main, in an order
    // that isn't fixed between files.
    static Map all;
    return all;
}

std::function<void()> Click(const char* button) {
    // Only the pointer is kept, so the name must outlive the row, as a literal does. The button is
    // looked up when the action runs.
    return [button] { Scenes::Find(button)->Get<Button>()->Click(); };
}

std::function<void()> OpenMenu(MenuType::Named menu, const std::vector<Value>& parameters) {
    return [menu, parameters] { MenuEvents::OpenMenuEvent(menu, parameters); };
}

void PutPicture(const SceneObject& panel, const std::string& link) {
    const std::string file = "Services/Files/pages/pictures/" + std::filesystem::path(link).stem().string();
    for (const Ref<WebPicture>& place : panel.GetAllBelow<WebPicture>()) {
        place->Object()->Parent()->SetActive(true);
        const Ref<TextureWidget> picture = SceneObject::Make("Picture", place->Object())->Add<TextureWidget>();
        picture->SetWidth(Length::Fill());
        picture->SetHeight(Length::Fill());
        picture->SetTexture(Texture::Load(file));
    }
}

std::string LongText() { return Localization::Text("tip.26") + " " + Localization::Text("tip.28"); }
