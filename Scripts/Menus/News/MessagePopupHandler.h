/*
 * Joins the data of an announcement to the window that shows it: both name PopupWindow::Messages,
 * and the handler casts what it is given back to MessagePopupData.
 */
#pragma once
#include "Engine/Interface/Label.h"
#include "PopupUiHandler.h"
#include "WebPicture.h"

// An announcement that takes its turn among the small windows.
struct MessagePopupData : PopupData {
    MessagePopupData() : PopupData(PopupWindow::Messages) {}
    std::string Text, ButtonName, ButtonLink, PictureLink;
    // Without ActivePicture the handler passes an empty link to the picture, and without
    // ActiveButton it hides the button and leaves its caption alone.
    bool ActiveButton = false, ActivePicture = false;
};

class MessagePopupHandler : public PopupUiHandler {
public:
    PopupWindow WindowName() const override { return PopupWindow::Messages; }
    void Show(const std::shared_ptr<PopupData>& windowData) override;
    void OnButtonClick();

private:
    Ref<WebPicture> _picture;
    Ref<Label> _textUI, _buttonCaptionUI;
    Ref<SceneObject> _buttonsHub;

    DESCRIBE(MessagePopupHandler, (PopupUiHandler), (OnButtonClick), (_picture, _textUI, _buttonCaptionUI, _buttonsHub))
};
