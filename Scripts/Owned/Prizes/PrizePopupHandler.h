#pragma once
#include "Engine/Interface/Label.h"
#include "Engine/Interface/TextureWidget.h"
#include "PopupUiHandler.h"

struct PrizePopupData : PopupData {
    enum class PrizeType { Armor, TaskPrize };
    static constexpr const char* ARMOR = "Body_Simple";

    PrizePopupData() : PopupData(PopupWindow::PrizeController) {}
    PrizeType prize = PrizeType::Armor;
    Texture texture;  // of a task's prize, and how many there are
    int count = 0;
};

// Shows what a task has brought, or gives the player the vest that everybody begins with. Nothing opens it yet.
class PrizePopupHandler : public PopupUiHandler {
public:
    PopupWindow WindowName() const override { return PopupWindow::PrizeController; }
    void Show(const std::shared_ptr<PopupData>& windowData) override;

private:
    Ref<TextureWidget> _prizeTexture;
    Ref<Label> _prizeLabel;

    void ShowTaskPrize(const Texture& texture, int count);
    void GiveArmor();

    DESCRIBE(PrizePopupHandler, (PopupUiHandler), (), (_prizeTexture, _prizeLabel))
};
