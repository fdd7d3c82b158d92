#include "PauseController.h"

#include "MenuController.h"
#include "MenuType.h"
#include "ModeController.h"
#include "RunningMatch.h"

void PauseController::OnCreated() {
    Instance = this;
    IsPaused = false;
}
void PauseController::OnDestroyed() {
    if (Instance.Get() != this) return;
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

void PauseController::OnFrame() {
    const Ref<MenuController> menus = MenuController::Instance;
    if (!menus || menus->OpenedMenuCount() || !menus->IsEscapeAvailable()) return;
    if (MenuController::WentBack() && !IsPaused && RunningMatch::IsOn() && RunningMatch::Now->MayPause())
        MenuEvents::OpenMenuEvent(MenuType::Pause);
}
