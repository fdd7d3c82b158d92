/*
 * Switches the panel of a window on and off, and closes some windows after a delay.
 */
#include "PopupUiHandler.h"

void PopupUiHandler::Show(const std::shared_ptr<PopupData>& windowData) {
    _popupData = windowData;
    _panel->SetActive(true);
}
void PopupUiHandler::CloseWindow() {
    _popupData = nullptr;
    _panel->SetActive(false);
}

void PopupSelfClosingHandler::Show(const std::shared_ptr<PopupData>& windowData) {
    PopupUiHandler::Show(windowData);
    // Without this, a window shown 2 seconds into an earlier 3 would close after 1.
    _closing.Stop();
    _closing = Start(CloseSoon());
}
Routine PopupSelfClosingHandler::CloseSoon() {
    co_await Seconds(_seconds);
    CloseWindow();
}
