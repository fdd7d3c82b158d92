#include "LevelUpPopupHandler.h"

#include "ExpController.h"
#include "Reachability.h"

// Its reward can only be given with a network. Until there is one again the level waits.
void LevelUpPopupHandler::Show(const std::shared_ptr<PopupData>& windowData) {
    if (!Reachability::IsThere()) return ExpController::KeepLevelUp();
    PopupUiHandler::Show(windowData);
    if (const auto data = std::dynamic_pointer_cast<LevelUpPopupData>(windowData)) _levelUpController->ShowLevelInfo(data->Level);
}
void LevelUpPopupHandler::CloseWindow() {
    _levelUpController->ShowClosingAnimation();
    PopupUiHandler::CloseWindow();
}
