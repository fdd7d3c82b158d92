/*
 * Ends the test walk when the player goes back, unless a menu is open.
 */
#include "WalkController.h"

#include "BuilderController.h"
#include "MenuController.h"

void WalkController::OnFrame() {
    if (MenuController::WentBack() && !MenuController::IsAnyOpened()) BuilderController::Instance->StopTest();
}
