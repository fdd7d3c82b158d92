/*
 * Opens either on a single piece of news, handed over as parameter 0, or on the whole list, which
 * SocialPanel fills.
 */
#include "PanelNews.h"

#include "MenuType.h"
#include "SocialPanel.h"
#include "Utils.h"

bool PanelNews::TryShow(const NewsController::News& data) {
    // The first call sets the flag and gets the old false; each later one gets true and opens
    // nothing.
    if (std::exchange(_wasShownInSession, true)) return false;
    MenuEvents::OpenMenuEvent(MenuType::NewsPanel, {data});
    return true;
}

void PanelNews::OnShow() {
    const bool isOne = Params().Has(0);
    _one->SetActive(isOne);
    _all->SetActive(!isOne);
    if (isOne) ShowOne(Params().At<NewsController::News>(0));
    else _all->Get<SocialPanel>()->FillGrid();
}
void PanelNews::ShowOne(const NewsController::News& data) {
    _picture->Show(data.ActivePicture ? data.PictureLink : "");
    _textUI->SetText(data.Note);
    // Kept for OnButtonClick, which has no access to the data any more.
    _link = data.ButtonLink;
    _buttonsHub->SetActive(data.ActiveButton);
    if (data.ActiveButton) _buttonCaptionUI->SetText(data.ButtonName);
}

void PanelNews::OnButtonClick() {
    Utils::OpenURL(_link);
    Close();
}
