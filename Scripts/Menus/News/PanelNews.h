#pragma once
#include "Engine/Interface/Label.h"
#include "MenuBase.h"
#include "NewsController.h"
#include "WebPicture.h"

// Shows the piece of news that it is opened with, or else the list of all.
class PanelNews : public MenuBase {
public:
    static bool TryShow(const NewsController::News& data);  // only the first one in a run

    void OnButtonClick();

private:
    static inline bool _wasShownInSession = false;
    BEGINS_ANEW(_wasShownInSession)

    Ref<SceneObject> _one, _all, _buttonsHub;
    Ref<WebPicture> _picture;
    Ref<Label> _textUI, _buttonCaptionUI;
    std::string _link;

    void OnShow() override;
    void ShowOne(const NewsController::News& data);

    DESCRIBE(PanelNews, (MenuBase), (OnButtonClick), (_one, _all, _buttonsHub, _picture, _textUI, _buttonCaptionUI))
};
