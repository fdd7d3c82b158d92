#pragma once
#include "LevelUpWindowController.h"
#include "PopupUiHandler.h"
#include "UserData.h"

// All levels after the last one that was paid, up to the player's level when their window was asked for.
struct LevelUpPopupData : PopupData {
    explicit LevelUpPopupData(int lastPaid) : PopupData(PopupWindow::NewLevel), LastPaid(lastPaid), Level(UserData::Level) {}
    const int LastPaid, Level;
};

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
