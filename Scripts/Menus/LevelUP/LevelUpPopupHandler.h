/*
 * Links the popup to the controller that fills it: Show hands over the levels still to be paid,
 * and the controller's OnClosed leads back into CloseWindow.
 */
#pragma once
#include "LevelUpWindowController.h"
#include "PopupUiHandler.h"

// Brings the window of new levels onto the screen.
class LevelUpPopupHandler : public PopupUiHandler {
public:
    void Show(const std::shared_ptr<PopupData>& windowData) override;
    void CloseWindow() override;

private:
    Ref<LevelUpWindowController> _levelUpController;

    void OnActivated() override { _levelUpController->OnClosed.Add({this, &LevelUpPopupHandler::CloseWindow}); }

    DESCRIBE(LevelUpPopupHandler, (PopupUiHandler), (), (_levelUpController))
};
