/*
 * Fills the prize window by the kind of its data and then lets the base class show it. Data of
 * another type leaves the picture and the label as they are.
 */
#include "PrizePopupHandler.h"

#include "AddToPlayer.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Events.h"
#include "UserArmors.h"

void PrizePopupHandler::Show(const std::shared_ptr<PopupData>& windowData) {
    const auto data = std::dynamic_pointer_cast<PrizePopupData>(windowData);
    if (data && data->prize == PrizePopupData::PrizeType::TaskPrize) ShowTaskPrize(data->texture, data->count);
    else if (data) GiveArmor();
    PopupUiHandler::Show(windowData);
}

void PrizePopupHandler::ShowTaskPrize(const Texture& texture, int count) {
    constexpr int width = 100;
    _prizeTexture->SetTexture(texture);
    _prizeTexture->SetWidth(Length::Fixed(width));
    // The height keeps the texture's proportions: 200 by 100 is shown as 100 by 50. An empty
    // texture gets a square, with no division by its width.
    _prizeTexture->SetHeight(Length::Fixed(texture ? float(texture.Height() * width / texture.Width()) : width));
    _prizeLabel->SetText("×" + std::to_string(count));
}

void PrizePopupHandler::GiveArmor() {
    // Whoever has the armor already gets the window with its label untouched, and no event is
    // sent.
    if (UserArmors::Instance().IsHaveArmor(GameData::Whole(PrizePopupData::ARMOR, "ItemID"))) return;
    AddToPlayer::AddArmor(PrizePopupData::ARMOR);
    _prizeLabel->SetText(Localization::Text("Body_SimpleTitle"));
    Events::BroadcastString("WearShopArmor");
}
