#include "LevelUpPopupHandler.h"

#include "ExpController.h"
#include "Reachability.h"
#include "UserData.h"

// Its reward can only be given with a network. Until there is one again the level waits.
void LevelUpPopupHandler::Show(const std::shared_ptr<PopupData>& windowData) {
    const std::optional<int> lastPaid = Reachability::IsThere() ? ExpController::TakeLevelUp() : std::nullopt;
    if (!lastPaid) return;
    PopupUiHandler::Show(windowData);
    _levelUpController->ShowLevelInfo(*lastPaid, UserData::Level);
}
void LevelUpPopupHandler::CloseWindow() {
    _levelUpController->ShowClosingAnimation();
    PopupUiHandler::CloseWindow();
}
