/*
 * Fills the popup with an announcement's picture, text and optional button, and opens the link
 * when the button is pressed.
 */
#include "MessagePopupHandler.h"

#include "Utils.h"

void MessagePopupHandler::Show(const std::shared_ptr<PopupData>& windowData) {
    PopupUiHandler::Show(windowData);
    // Null for data of another kind; then only the base has dealt with it.
    const auto message = std::dynamic_pointer_cast<MessagePopupData>(windowData);
    if (!message) return;
    _picture->Show(message->ActivePicture ? message->PictureLink : "");
    _textUI->SetText(message->Text);
    _buttonsHub->SetActive(message->ActiveButton);
    if (message->ActiveButton) _buttonCaptionUI->SetText(message->ButtonName);
}

void MessagePopupHandler::OnButtonClick() {
    // Taken before the window closes, so the link outlives whatever closing does to _popupData.
    const auto message = std::dynamic_pointer_cast<MessagePopupData>(_popupData);
    CloseWindow();
    if (message) Utils::OpenURL(message->ButtonLink);
}
