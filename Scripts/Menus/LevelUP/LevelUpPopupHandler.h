#pragma once
#include "LevelUpWindowController.h"
#include "PopupUiHandler.h"
#include "UserData.h"

// A new level, as it was when its window was asked for.
struct LevelUpPopupData : PopupData {
    LevelUpPopupData() : PopupData(PopupWindow::NewLevel), Level(UserData::Level) {}
    const int Level;
};

// Brings the window of a new level onto the screen.
class LevelUpPopupHandler : public PopupUiHandler {
public:
    void Show(const std::shared_ptr<PopupData>& windowData) override;
    void CloseWindow() override;

private:
    Ref<LevelUpWindowController> _levelUpController;

    void OnActivated() override { _levelUpController->OnClosed.Add({this, &LevelUpPopupHandler::CloseWindow}); }

    DESCRIBE(LevelUpPopupHandler, (PopupUiHandler), (), (_levelUpController))
};
