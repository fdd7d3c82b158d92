/*
 * Stops and restarts game time through its scale, and opens the pause menu when the player goes
 * back or looks elsewhere. OnFrame doesn't stop time itself: that is left to Pause and UnPause,
 * which do nothing online.
 */
#include "PauseController.h"

#include "Engine/Program/Program.h"
#include "MenuController.h"
#include "MenuType.h"
#include "ModeController.h"
#include "RunningMatch.h"

void PauseController::OnCreated() {
    Instance = this;
    IsPaused = false;
}
void PauseController::OnDestroyed() {
    // Another controller may have taken Instance already; the time scale and IsPaused are then its
    // business.
    if (Instance.Get() != this) return;
    // The scale would otherwise stay 0 after this controller is gone.
    if (IsPaused) Time::SetScale(1);
    IsPaused = false;
    Instance = {};
}

void PauseController::Pause() {
    if (ModeController::isOnline) return;
    Time::SetScale(0);
    IsPaused = true;
}
void PauseController::UnPause() {
    if (ModeController::isOnline) return;
    Time::SetScale(1);
    IsPaused = false;
}

// Nobody defends him meanwhile. With other people it goes on in any case.
static bool IsElsewhere() { return !Program::IsFocused() && !ModeController::isOnline; }
void PauseController::OnFrame() {
    const Ref<MenuController> menus = MenuController::Instance;
    if (!menus || menus->OpenedMenuCount() || !menus->IsEscapeAvailable()) return;
    const bool isWanted = MenuController::WentBack() || IsElsewhere();
    if (isWanted && !IsPaused && RunningMatch::IsOn() && RunningMatch::Now->MayPause())
        MenuEvents::OpenMenuEvent(MenuType::Pause);
}
