/*
 * Asks whether to quit when the player goes back, unless that question is already shown or
 * waiting, so repeated presses queue it once.
 */
#include "WayOut.h"

#include "MenuController.h"
#include "PopupWindowsController.h"

void WayOut::AskToLeave() {
    const Ref<PopupWindowsController>& popups = PopupWindowsController::Instance;
    if (!popups->CheckQueue(PopupWindow::QuitMenu)) popups->ShowWindow(PopupWindow::QuitMenu);
}
void WayOut::OnFrame() {
    if (MenuController::WentBack()) AskToLeave();
}
