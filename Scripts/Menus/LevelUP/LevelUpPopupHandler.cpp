#include "LevelUpPopupHandler.h"

#include "ExpController.h"
#include "Reachability.h"

// Its reward can only be given with a network. Until there is one again the level waits.
void LevelUpPopupHandler::Show(const std::shared_ptr<PopupData>& windowData) {
    const auto data = std::dynamic_pointer_cast<LevelUpPopupData>(windowData);
    if (data && !Reachability::IsThere()) return ExpController::KeepLevelUp(data->LastPaid);
    PopupUiHandler::Show(windowData);
    if (data) _levelUpController->ShowLevelInfo(data->LastPaid, data->Level);
}
void LevelUpPopupHandler::CloseWindow() {
    _levelUpController->ShowClosingAnimation();
    PopupUiHandler::CloseWindow();
}
