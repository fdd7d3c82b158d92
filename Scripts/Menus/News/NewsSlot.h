/*
 * Shows one piece of news as a row and opens its link on a click.
 */
#pragma once
#include "Engine/Interface/Label.h"
#include "NewsController.h"
#include "Utils.h"
#include "WebPicture.h"

// A row in the list of news.
class NewsSlot : public Component {
public:
    void SetData(const NewsController::News& data) {
        // A copy, because OnClick needs the link later, when NewsController may have replaced its
        // list.
        _news = data;
        _description->SetText(data.Note);
        // Without a picture the icon gets an empty link, so nothing is left of the data set
        // before.
        _icon->Show(data.ActivePicture ? data.PictureLink : "");
        _button->SetActive(data.ActiveButton);
        if (data.ActiveButton) _buttonLabel->SetText(data.ButtonName);
    }
    void OnClick() { Utils::OpenURL(_news.ButtonLink); }

private:
    NewsController::News _news;
    Ref<Label> _description, _buttonLabel;
    Ref<SceneObject> _button;
    Ref<WebPicture> _icon;

    DESCRIBE(NewsSlot, (Component), (OnClick), (_description, _buttonLabel, _button, _icon))
};
